import { View } from 'react-native';

import type { WebPageProps } from '@/platform/web-view.types';

let shown: WebPageProps | null = null;

afterEach(() => {
  shown = null;
});

/** The page that was drawn last: a test plays it by calling its props. */
export function shownWebPage(): WebPageProps {
  if (!shown) throw new Error('No web page was shown.');
  return shown;
}

export function WebPage(props: WebPageProps) {
  shown = props;
  return <View testID={props.testID} style={props.style} />;
}
