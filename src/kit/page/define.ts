import { defineComponent, h, type Component } from 'vue'
import { usePage, type Page } from './page'

/** A page that is this frame with its options. */
export const define =
  <Options>(frame: Component) =>
  (options: (page: Page) => Options): Component =>
    defineComponent({
      setup() {
        const settled = options(usePage())
        return () => h(frame, { options: settled })
      },
    })
