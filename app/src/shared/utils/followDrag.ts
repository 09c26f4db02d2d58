interface DragSteps {
  onMove: (event: PointerEvent) => void
  onDrop: (event: PointerEvent) => void
  onCancel: () => void
}

/** Listens to a drag in the whole window. Escape gives it up, and does nothing else then. Answers what ends the listening. */
export function followDrag({ onMove, onDrop, onCancel }: DragSteps): () => void {
  const controller = new AbortController()
  const { signal } = controller
  window.addEventListener('pointermove', onMove, { signal })
  window.addEventListener('pointerup', onDrop, { signal })
  window.addEventListener('pointercancel', onCancel, { signal })
  window.addEventListener(
    'keydown',
    (event) => {
      if (event.key !== 'Escape') return
      event.preventDefault()
      event.stopPropagation()
      onCancel()
    },
    { signal, capture: true },
  )
  return () => controller.abort()
}
