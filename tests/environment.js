const ReactNativeEnvironment = require('@react-native/jest-preset/jest/react-native-env');

/** React Native's environment, with Node's own HTTP facilities kept reachable: the app's fakes use them. */
module.exports = class AppEnvironment extends ReactNativeEnvironment {
  async setup() {
    await super.setup();
    this.global.nodeHttp = {
      fetch,
      Headers,
      Request,
      Response,
      FormData,
      AbortController,
      ReadableStream,
    };
  }

  async handleTestEvent(event) {
    // React complains of what is drawn behind a test's back; between its end and its cleaning that is nobody's trouble.
    if (event.name === 'test_start') this.global.IS_REACT_ACT_ENVIRONMENT = true;
    if (/^test_fn_(success|failure)$/.test(event.name))
      this.global.IS_REACT_ACT_ENVIRONMENT = false;
    if (event.name !== 'test_fn_success' || !this.global.drawnScreen) return;
    let screen;
    try {
      screen = this.global.drawnScreen();
    } catch {
      return; // nothing was drawn
    }
    if (!screen[0]) return;
    const { wordsWithoutRoom } = await import('./support/phone-layout.mjs');
    const squeezed = await wordsWithoutRoom(...screen);
    if (squeezed.length === 0) return;
    event.test.errors.push(new Error(`A phone has no room for: ${squeezed.join(' | ')}`));
  }
};
