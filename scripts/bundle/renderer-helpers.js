/**
 * React Native takes a few helpers out of its old renderer, which is as large as the new one and would be loaded with the
 * first screen for them. The new one has the same, word for word.
 */
import ReactFabric from 'react-native/Libraries/Renderer/shims/ReactFabric';

/** Only the old renderer had to be told to draw changes together. */
const unstable_batchedUpdates = (change, value) => change(value);

export default { ...ReactFabric, unstable_batchedUpdates };
