/*
 * Sets up the report frame titled 发货单明细 through defineReportFrame.
 */
import { defineReportFrame } from '@/kit'

export default defineReportFrame({ title: '发货单明细' })
