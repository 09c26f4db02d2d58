import { useEffect, useState } from 'react'
import { isNativePlatform, loadPlugin } from '@/shared/services/native'

interface ListenerHandle {
  remove: () => Promise<void> | void
}
interface KeyboardPlugin {
  addListener: (
    event: 'keyboardWillShow' | 'keyboardWillHide',
    listener: () => void,
  ) => Promise<ListenerHandle>
}

/** Whether the on-screen keyboard is open; `threshold` is the height in pixels that it hides at least. */
export function useKeyboardVisible(threshold = 120): boolean {
  const [isVisible, setIsVisible] = useState(false)
  useEffect(
    () => (isNativePlatform() ? watchPlugin(setIsVisible) : watchViewport(threshold, setIsVisible)),
    [threshold],
  )
  return isVisible
}

function watchPlugin(onChange: (isVisible: boolean) => void): () => void {
  let isGone = false
  const handles: ListenerHandle[] = []
  const listen = async () => {
    const plugin = await loadPlugin<KeyboardPlugin>('Keyboard')
    for (const [event, isVisible] of [
      ['keyboardWillShow', true],
      ['keyboardWillHide', false],
    ] as const) {
      if (!plugin || isGone) return
      const handle = await plugin.addListener(event, () => onChange(isVisible))
      if (isGone) await handle.remove()
      else handles.push(handle)
    }
  }
  listen().catch(() => {}) // Without the plugin the keyboard counts as closed.
  return () => {
    isGone = true
    for (const handle of handles) void handle.remove()
  }
}

function watchViewport(threshold: number, onChange: (isVisible: boolean) => void): () => void {
  const viewport = window.visualViewport
  if (!viewport) return () => {}
  const update = () => onChange(window.innerHeight - viewport.height - viewport.offsetTop > threshold)
  update()
  viewport.addEventListener('resize', update)
  viewport.addEventListener('scroll', update)
  return () => {
    viewport.removeEventListener('resize', update)
    viewport.removeEventListener('scroll', update)
  }
}
