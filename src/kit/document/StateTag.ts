import { h, type FunctionalComponent } from 'vue'
import { stateColour, type TagColour } from './stateColour'

/** A state's text, which colours it. Only a text that could also mean something else brings its own colour. */
export type State = string | [text: string, colour: TagColour]

const StateTag: FunctionalComponent<{ state?: State | false }> = ({ state }) => {
  const [text, colour] = Array.isArray(state) ? state : [state, stateColour(state || '')]
  return text ? h('span', { class: ['tag', colour] }, text) : undefined
}
StateTag.props = ['state']
export default StateTag
