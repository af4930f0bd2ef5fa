process.env.EXPO_PUBLIC_API_URL ??= 'http://service.test';
