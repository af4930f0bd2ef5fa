const { createHash } = require('node:crypto');

const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// The bundler writes a build's settings into the modules and keeps those for later builds. One with other settings must
// not get them: a code for testers would come along into a release.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
config.cacheVersion = createHash('sha256').update(JSON.stringify(settings.sort())).digest('hex');

// A module runs when it is first used, not when a file that imports it loads: the first screen needs half of them.
const { getTransformOptions } = config.transformer;
config.transformer.getTransformOptions = async (...build) => {
  const options = await getTransformOptions(...build);
  return { ...options, transform: { ...options.transform, inlineRequires: true } };
};

/** Parts of packages that the app never uses, and that would come along all the same. */
const LEFT_OUT = [
  // The validator's messages in fifty languages. English doesn't come from here.
  { package: 'zod', module: '../locales/index.js' },
  // An icon font of 1 MB for the system's own tab bar. The app draws its tabs itself.
  { package: 'expo-router', module: 'expo-symbols' },
  // A second animation library of 0.9 MB, which the gesture package takes along where it finds it. The app animates
  // with React Native's own. The first screen that needs the other one takes this line out.
  { package: 'react-native-gesture-handler', module: 'react-native-reanimated' },
];

config.resolver.resolveRequest = (context, module, platform) => {
  const isLeftOut = LEFT_OUT.some(
    (part) =>
      part.module === module && context.originModulePath.includes(`/node_modules/${part.package}/`),
  );
  return isLeftOut ? { type: 'empty' } : context.resolveRequest(context, module, platform);
};

module.exports = config;
