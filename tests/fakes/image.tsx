import { Image as PlainImage, type ImageStyle, type StyleProp } from 'react-native';

import type { ImageProps } from '../../platform/image';

export type { ImageProps };

/** Loads nothing: a test reports the outcome with fireEvent(image, 'load') or fireEvent(image, 'error'). */
export function Image({ source, style, ...rest }: ImageProps) {
  const uri =
    typeof source === 'string'
      ? source
      : source && typeof source === 'object' && 'uri' in source
        ? source.uri
        : '';
  return (
    <PlainImage
      {...(rest as object)}
      source={{ uri: uri ?? '' }}
      style={style as StyleProp<ImageStyle>}
    />
  );
}
