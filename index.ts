// What a browser build reads of the page's address has to be read before the router sees it.
import '@/utils/capture-web-social-callback';
import '@/utils/capture-web-website-area';
import 'expo-router/entry';
