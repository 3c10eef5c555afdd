import { h, type FunctionalComponent } from 'vue'

/** A card's headline. A caption before it is the same on every card, so it steps back. */
const Headline: FunctionalComponent<{ text: string }> = ({ text }, { slots }) => {
  const caption = /^\p{Script=Han}{2,6}：/u.exec(text)?.[0]
  return h('h2', [caption && h('span', { class: 'caption' }, caption), caption ? text.slice(caption.length) : text, slots.default?.()])
}
Headline.props = ['text']
export default Headline
