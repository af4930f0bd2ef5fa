export { AddressPickerScreen as default } from '@/components/address-picker/AddressPickerScreen';
