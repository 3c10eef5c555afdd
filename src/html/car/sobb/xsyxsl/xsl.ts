/*
 * Defines the titled frame around the salespeople's volume report.
 */
import { defineReportFrame } from '@/kit'

export default defineReportFrame({ title: '销售员销售量' })
