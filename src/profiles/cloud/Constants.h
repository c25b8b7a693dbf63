#pragma once

// The words of the cloud store.
namespace profiles::Constants {

namespace MetadataField {
inline constexpr char Identifier[] = "identifier";
inline constexpr char Md5Hash[] = "md5hash";
inline constexpr char FileName[] = "filename";
inline constexpr char AppVersion[] = "app_version";
inline constexpr char DataFormatInt[] = "data_format_int";
inline constexpr char DataGeneration[] = "data_generation";
inline constexpr char ETag[] = "etag";
inline constexpr char CreatedOn[] = "createdon";
inline constexpr char LastModified[] = "last-modified";
inline constexpr char ContentLength[] = "content-length";
inline constexpr char ContentMD5[] = "content-md5";
inline constexpr char ContentType[] = "content-type";
}  // namespace MetadataField

namespace Header {
inline constexpr char Metadata[] = "x-ms-meta-";
inline constexpr char BlobType[] = "x-ms-blob-type";
inline constexpr char IfMatch[] = "if-match";
inline constexpr char ContentLength[] = "content-length";
inline constexpr char LastModified[] = "last-modified";
inline constexpr char ContentMD5[] = "content-md5";
inline constexpr char ETag[] = "etag";
inline constexpr char CreatedOn[] = "createdon";
inline constexpr char ContentType[] = "content-type";
}  // namespace Header

namespace Error {
inline constexpr char RequestTimeout[] = "Request timeout";
}  // namespace Error

}  // namespace profiles::Constants
