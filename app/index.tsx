export { SplashScreen as default } from '@/areas/shell/SplashScreen';
