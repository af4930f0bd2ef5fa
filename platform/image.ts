/** Pictures from the network, kept on the phone after the first load. */
export { Image, type ImageProps } from 'expo-image';
