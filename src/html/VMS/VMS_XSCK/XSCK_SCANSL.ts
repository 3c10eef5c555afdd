export { default } from '@/features/warehouse/ScanSettings.vue'
