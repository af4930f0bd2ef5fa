export { AddressPickerScreen as default } from '@/areas/places/address-picker/AddressPickerScreen';
