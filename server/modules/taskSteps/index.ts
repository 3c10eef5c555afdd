/** The steps that are taken on a task order: photos, small changes, dispatch, bookings, acceptance and settlement. */
import type { Application } from '../../app'
import { definePhotos } from './photos'

export const needs = ['taskOrders']

export default function taskSteps(app: Application) {
  app.setParameters({ OQ00000690: 'Y', OQ00000691: '请在光线充足处拍摄，<b>铭牌和压力表读数须清晰可辨</b>。' })
  definePhotos(app)
}
