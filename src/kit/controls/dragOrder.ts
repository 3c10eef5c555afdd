import { onMounted, ref } from 'vue'
import { usePage } from '../page/page'

/** The items of a list can be dragged by their handles after a short press; `move` changes the data. Tells whether a drag runs. */
export function useDragOrder(
  list: () => HTMLElement,
  selectors: { draggable: string; handle: string },
  move: (from: number, to: number) => void,
) {
  const { window } = usePage()
  const dragging = ref(false)
  onMounted(async () => {
    const { default: Sortable } = await import('sortablejs')
    if (window.closed) return
    let next: ChildNode | null
    const sortable = Sortable.create(list(), {
      ...selectors,
      delay: 150,
      touchStartThreshold: 5,
      animation: 400,
      forceFallback: true,
      onStart({ item }) {
        dragging.value = true
        next = item.nextSibling
      },
      onEnd({ item, from, oldDraggableIndex, newDraggableIndex }) {
        dragging.value = false
        // The item goes back to where it was drawn; the new order of the data then draws it in its new place.
        from.insertBefore(item, next)
        if (newDraggableIndex !== oldDraggableIndex) move(oldDraggableIndex!, newDraggableIndex!)
      },
    })
    window.onClose(() => sortable.destroy())
  })
  return dragging
}
