export { default } from '@/features/scanner/Scanner.vue'
