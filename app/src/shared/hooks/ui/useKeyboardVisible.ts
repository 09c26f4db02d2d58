/*
 * Has two sources: in the native shell the events of the Keyboard plugin set a flag, elsewhere the
 * measured height decides. Both hooks run either way, as hooks may not be conditional.
 */
import { useEffect, useState } from 'react'
import { isNativePlatform, loadPlugin } from '@/shared/services/native'
import { useKeyboardHeight } from './useKeyboardHeight'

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
  const height = useKeyboardHeight(threshold)
  const [isShownByShell, setIsShownByShell] = useState(false)
  const isNative = isNativePlatform()
  useEffect(() => (isNative ? watchPlugin(setIsShownByShell) : undefined), [isNative])
  return isNative ? isShownByShell : height > 0
}

/**
 * Returns its cleanup at once, while the plugin and its listeners are still being awaited.
 */
function watchPlugin(onChange: (isVisible: boolean) => void): () => void {
  let isGone = false
  const handles: ListenerHandle[] = []
  const listen = async () => {
    const plugin = await loadPlugin<KeyboardPlugin>('Keyboard')
    for (const [event, isVisible] of [
      ['keyboardWillShow', true],
      ['keyboardWillHide', false],
    ] as const) {
      // Looked at before each listener, since the component may have gone during the last wait.
      if (!plugin || isGone) return
      const handle = await plugin.addListener(event, () => onChange(isVisible))
      // The cleanup has already walked through `handles` by then, so a handle that comes late has
      // to be removed here.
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
