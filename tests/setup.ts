process.env.EXPO_PUBLIC_API_URL ??= 'http://service.test';

jest.mock('@testing-library/react-native', () => {
  const library = jest.requireActual('@testing-library/react-native');
  // On a busy machine an answer may take long to be drawn; a test that waits for it goes on as soon as it is there.
  library.configure({ asyncUtilTimeout: 10_000 });
  // For tests/environment.js, which lays each screen out as a phone does.
  const windowOf = ({ Dimensions }: typeof import('react-native')) => Dimensions.get('window');
  const drawnScreen = () => [library.screen.toJSON(), windowOf(require('react-native'))];
  Object.assign(globalThis, { drawnScreen });
  return library;
});
