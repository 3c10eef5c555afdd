export { default } from '@/features/purchasing/orderPicker'
