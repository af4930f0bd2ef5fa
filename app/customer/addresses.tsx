export { AddressesScreen as default } from '@/areas/account/addresses/AddressesScreen';
