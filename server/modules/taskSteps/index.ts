/** The steps that are taken on a task order: photos, small changes, dispatch, bookings, acceptance and settlement. */
import type { Application } from '../../app'
import { defineAcceptance } from './acceptance'
import { defineChanges } from './changes'
import { defineDispatch } from './dispatch'
import { definePhotos } from './photos'
import { seed } from './rows'
import { defineSettlement } from './settlement'

export default function taskSteps(app: Application) {
  seed(app)
  defineAcceptance(app)
  defineChanges(app)
  defineDispatch(app)
  definePhotos(app)
  defineSettlement(app)
}
