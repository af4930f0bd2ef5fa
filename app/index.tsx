export { SplashScreen as default } from '@/components/SplashScreen';
