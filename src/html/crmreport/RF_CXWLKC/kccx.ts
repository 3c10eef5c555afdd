/*
 * Defines the titled frame around the stock query.
 */
import { defineReportFrame } from '@/kit'

export default defineReportFrame({ title: '库存查询' })
