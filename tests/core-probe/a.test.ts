test('x', async () => {
  const g = globalThis as any;
  const f: any = new FormData();
  console.log(FormData === g.nodeHttp.FormData, f._parts, typeof f.entries, typeof f.forEach, FormData.toString().slice(0, 200));
  f.append('a', { uri: 'file:///x', name: 'n', type: 't' } as any);
  f.append('b', 'c');
  try { console.log([...f.entries()]); } catch (e) { console.log(e); }
  console.log(typeof TextDecoder, typeof btoa, typeof URL, typeof URLSearchParams, typeof ReadableStream, new URL('http://a.b:80/x').origin, AbortController === g.nodeHttp.AbortController, URL.toString().slice(0,80));
  const c = new AbortController(); console.log(c.signal.reason, 'abort' in c.signal, c.constructor.toString().slice(0,100));
  c.abort(); console.log(c.signal.reason);
  console.log(String(Promise).slice(0,60), process.env.EXPO_PUBLIC_API_URL);
  console.log(typeof ArrayBuffer, Object.keys(g).filter(k=>/fetch|Response|Headers|XML/.test(k)));
});
