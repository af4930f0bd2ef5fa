// The clock of the machine that runs the tests must not matter: people's phones are set to any zone.
process.env.EXPO_PUBLIC_API_URL ??= 'http://service.test';
