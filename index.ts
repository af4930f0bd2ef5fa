import '@/areas/shell/root-layout/start';
import 'expo-router/entry';
