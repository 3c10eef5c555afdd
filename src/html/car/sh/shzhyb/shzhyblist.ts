/*
 * Defines the titled frame around the monthly after-sales report.
 */
import { defineReportFrame } from '@/kit'

export default defineReportFrame({ title: '售后综合月报' })
