const { createHash } = require('node:crypto');
const { readdirSync, readFileSync } = require('node:fs');
const path = require('node:path');

const { getSentryExpoConfig } = require('@sentry/react-native/metro');

const { isLeftOut } = require('./scripts/bundle/left-out');

const CHANGES = path.join(__dirname, 'scripts/bundle');

// Modules then hand over values instead of ways to them: each is smaller, and a default import loads late as well. It
// would go wrong where a module changes what it has exported, which `export let` is for.
process.env.EXPO_UNSTABLE_LIVE_BINDINGS ??= 'false';

// Crash reports without a browser's recordings of the screen and its form for feedback, which would come along. Each
// bundle gets a mark by which a crash report finds its source.
const config = getSentryExpoConfig(__dirname, {
  includeWebReplay: false,
  includeWebFeedback: false,
});

// The bundler writes a build's settings into the modules and keeps those for later builds. One with other settings must
// not get them: a code for testers would come along into a release. Nor must one with other changes to libraries.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
const changes = readdirSync(CHANGES).map((name) => readFileSync(path.join(CHANGES, name), 'utf8'));
config.cacheVersion = createHash('sha256')
  .update(JSON.stringify([settings.sort(), changes]))
  .digest('hex');

// A module runs when it is first used, not when a file that imports it loads: the first screen needs a third of them.
const { getTransformOptions } = config.transformer;
config.transformer.getTransformOptions = async (...build) => {
  const options = await getTransformOptions(...build);
  return { ...options, transform: { ...options.transform, inlineRequires: true } };
};

const { resolveRequest } = config.resolver;
config.resolver.resolveRequest = (context, module, platform) =>
  isLeftOut(module, context.originModulePath)
    ? { type: 'empty' }
    : resolveRequest(context, module, platform);

module.exports = config;
