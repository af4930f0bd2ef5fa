process.env.EXPO_PUBLIC_API_URL ??= 'http://service.test';

// The library's own cleaning first lets all timers run that are due, which then draw outside of any test.
process.env.RNTL_SKIP_AUTO_CLEANUP = 'true';

jest.mock('@testing-library/react-native', () => {
  const library = jest.requireActual('@testing-library/react-native');
  // On a busy machine an answer may take long to be drawn; a test that waits for it goes on as soon as it is there.
  library.configure({ asyncUtilTimeout: 10_000 });
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });
  globalThis.afterEach(library.cleanup);
  // For tests/environment.js, which lays each screen out as a phone does.
  const { Dimensions } = jest.requireActual('react-native');
  const drawnScreen = () => [library.screen.toJSON(), Dimensions.get('window')];
  Object.assign(globalThis, { drawnScreen });
  return library;
});
