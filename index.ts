import '@/areas/shell/root-layout/start';
// What a web page's address says has to be read before the router sees it.
import '@/areas/sign-in/social/capture-web-social-callback';
import '@/areas/places/capture-web-website-area';
import 'expo-router/entry';
