import { useEffectEvent, useLayoutEffect } from 'react'
import { useSearchParamsState } from './useSearchParamsState'

interface ToolUrlOptions<State> {
  /** Name of the value in the address. */
  urlKey: string
  state: State
  setState: (state: State) => void
  /** The empty text keeps the address clean. */
  serialize: (state: State) => string
  deserialize: (text: string) => State | null | undefined
  /** The address holds something that can't be read, such as a link cut off in the middle. */
  onUnreadable?: () => void
}

/** A slider would otherwise change the address more often than browsers allow, and some then throw. */
const calm = 300

/** Keeps a tool's state in the address, so that the address can be shared. */
export function useToolUrlSync<State>({
  urlKey,
  state,
  setState,
  serialize,
  deserialize,
  onUnreadable,
}: ToolUrlOptions<State>): void {
  const [text, setText] = useSearchParamsState(urlKey)

  const readAddress = useEffectEvent(() => {
    if (!text) return
    let found: State | null | undefined
    try {
      found = deserialize(text)
    } catch {
      // People hear of it below: a damaged address is no reason to refuse the tool, which starts as usual.
    }
    if (found === null || found === undefined) onUnreadable?.()
    else setState(found)
  })
  // The address is read before anything is painted, so that nobody sees another state first.
  useLayoutEffect(() => readAddress(), [])

  const writeAddress = useEffectEvent(() => {
    const next = serialize(state)
    if (next !== text) setText(next)
  })
  // An effect after the paint would be a task of its own with each frame of a drag.
  // biome-ignore lint/correctness/useExhaustiveDependencies: each change begins the wait anew
  useLayoutEffect(() => {
    const timer = setTimeout(writeAddress, calm)
    return () => clearTimeout(timer)
  }, [state])
}

/** JSON as text that an address can hold; empty for an empty state. */
export function encodeToolState(state: unknown): string {
  try {
    const json = state === undefined || state === null ? '' : JSON.stringify(state)
    if (!json || ['{}', '[]', 'null'].includes(json)) return ''
    const bytes = Array.from(new TextEncoder().encode(json), (byte) => String.fromCharCode(byte))
    return btoa(bytes.join('')).replaceAll('+', '-').replaceAll('/', '_').replace(/=+$/, '')
  } catch {
    return '' // A state that refers to itself, for example, can't be written: then the address holds none.
  }
}

export function decodeToolState<State>(text: string | null | undefined): State | null {
  if (!text) return null
  try {
    const binary = atob(text.replaceAll('-', '+').replaceAll('_', '/'))
    const bytes = Uint8Array.from(binary, (letter) => letter.charCodeAt(0))
    return JSON.parse(new TextDecoder('utf-8', { fatal: true }).decode(bytes)) as State
  } catch {
    return null
  }
}
