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
};
