import { useEffect, useRef } from 'react';
import { View } from 'react-native';

import type { WebPageProps } from '@/platform/web-view.types';

const BRIDGE = `<script>window.ReactNativeWebView={postMessage:function(t){parent.postMessage({webPage:String(t)},'*')}}</script>`;

/** A frame inside the page. The browser keeps it from leading the app away; it can't ask about single addresses. */
export function WebPage({ html, baseUrl, onMessage, onLoaded, style, testID }: WebPageProps) {
  const frame = useRef<HTMLIFrameElement>(null);

  useEffect(() => {
    const listen = (event: MessageEvent<{ webPage?: unknown } | null>) => {
      const text = event.source === frame.current?.contentWindow ? event.data?.webPage : undefined;
      if (typeof text === 'string') onMessage({ text, url: baseUrl });
    };
    window.addEventListener('message', listen);
    return () => window.removeEventListener('message', listen);
  });

  return (
    <View style={style} testID={testID}>
      <iframe
        ref={frame}
        title="Check"
        srcDoc={html.replace('<head>', `<head>${BRIDGE}`)}
        sandbox="allow-scripts allow-same-origin allow-forms"
        onLoad={onLoaded}
        style={{ border: 0, width: '100%', height: '100%' }}
      />
    </View>
  );
}
