// An OAuth server with one client, the game. Any name and password pass. Its argument is the folder of the packages.
const http = require('node:http');
const library = require.resolve('oidc-provider', { paths: [process.argv[2]] });

const configuration = {
  clients: [{
    client_id: 'game',
    application_type: 'native', // So any port of localhost will do.
    token_endpoint_auth_method: 'none',
    grant_types: ['authorization_code', 'refresh_token'],
    redirect_uris: ['http://localhost:12345'],
  }],
  scopes: ['openid', 'public', 'offline_access'],
  issueRefreshToken: () => true,
  features: {
    revocation: { enabled: true },
    // Access tokens as JWT, which name their user.
    resourceIndicators: {
      defaultResource: () => 'urn:game',
      useGrantedResource: () => true,
      getResourceServerInfo: () => ({ scope: 'public', accessTokenFormat: 'jwt', accessTokenTTL: 3600 }),
    },
  },
};

// It warns of each default that is unfit for production.
console.warn = console.info = () => {};

const server = http.createServer().listen(0, '127.0.0.1', async () => {
  const { default: Provider } = await import(library);
  const address = `http://127.0.0.1:${server.address().port}`;
  server.on('request', new Provider(address, configuration).callback());
  console.log(address);
});
