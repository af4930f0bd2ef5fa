// Which way imports may point. ARCHITECTURE.md says it in words.
const DEVICE_PACKAGES = [
  'node_modules/expo/',
  'node_modules/expo-',
  'node_modules/@react-native-community/netinfo/',
  'node_modules/@sentry/react-native/',
  'node_modules/react-native-(webview|maps|view-shot|mmkv|nitro-modules)/',
];

module.exports = {
  forbidden: [
    {
      name: 'no-cycles',
      severity: 'error',
      from: {
        path: '^(app|components|constants|hooks|services|stores|theme|utils|platform|local-service)/',
      },
      to: { circular: true, viaOnly: { dependencyTypesNot: ['type-only'] } },
    },
    {
      name: 'device-packages-only-in-platform',
      severity: 'error',
      from: {
        path: '^(app|components|constants|hooks|services|stores|theme|utils|local-service)/',
      },
      to: { path: DEVICE_PACKAGES, pathNot: 'node_modules/expo-router/' },
    },
    {
      name: 'platform-knows-nothing-of-the-app',
      severity: 'error',
      from: { path: '^platform/' },
      to: {
        path: '^(app|assets|components|constants|hooks|services|stores|theme|utils|local-service|tests)/',
      },
    },
    {
      // Pictures are values too: tables name the icon of a category or a notice.
      name: 'what-is-drawn-stands-on-top',
      severity: 'error',
      from: { path: '^(constants|services|stores|theme|utils)/' },
      to: {
        path: '^(components|hooks)/',
        pathNot: '^components/icons/',
        dependencyTypesNot: ['type-only'],
      },
    },
    {
      name: 'nothing-imports-routes',
      severity: 'error',
      from: {
        path: '^(components|constants|hooks|services|stores|theme|utils|platform|local-service)/',
      },
      to: { path: '^app/' },
    },
    {
      name: 'the-app-never-ships-the-local-service',
      severity: 'error',
      from: { path: '^(app|components|constants|hooks|services|stores|theme|utils|platform)/' },
      to: { path: '^(local-service|tests|scripts)/' },
    },
    {
      name: 'the-local-service-takes-only-types',
      severity: 'error',
      from: { path: '^local-service/' },
      to: {
        path: '^(app|components|constants|hooks|services|stores|theme|utils|platform)/',
        dependencyTypesNot: ['type-only'],
      },
    },
    {
      name: 'nothing-unresolved',
      severity: 'error',
      from: {
        path: '^(app|components|constants|hooks|services|stores|theme|utils|platform|local-service)/',
      },
      to: { couldNotResolve: true },
    },
  ],
  options: {
    doNotFollow: { path: 'node_modules' },
    exclude: { path: '(^|/)(dist|android|\\.expo|coverage)/' },
    tsPreCompilationDeps: true,
    tsConfig: { fileName: 'tsconfig.json' },
    moduleSystems: ['es6', 'cjs'],
    enhancedResolveOptions: {
      exportsFields: ['exports'],
      conditionNames: ['react-native', 'import', 'require', 'node', 'default', 'types'],
      extensions: ['.ts', '.tsx', '.js', '.jsx', '.json'],
    },
  },
};
