import { useEffect, useEffectEvent, useRef } from 'react'
import { useSearchParamsState } from './useSearchParamsState'

interface ToolUrlOptions<State> {
  /** Name of the value in the address. */
  urlKey: string
  state: State
  setState: (state: State) => void
  /** The empty text keeps the address clean. */
  serialize: (state: State) => string
  deserialize: (text: string) => State | null | undefined
}

/** Keeps a tool's state in the address, so that the address can be shared. */
export function useToolUrlSync<State>({
  urlKey,
  state,
  setState,
  serialize,
  deserialize,
}: ToolUrlOptions<State>): void {
  const [text, setText] = useSearchParamsState(urlKey)

  const readAddress = useEffectEvent(() => {
    if (!text) return
    try {
      const found = deserialize(text)
      if (found !== null && found !== undefined) setState(found)
    } catch {
      // A damaged address is no reason to refuse the tool: it starts as usual.
    }
  })
  useEffect(() => readAddress(), [])

  const writeAddress = useEffectEvent(() => {
    const next = serialize(state)
    if (next !== text) setText(next)
  })
  const written = useRef(state)
  useEffect(() => {
    if (written.current === state) return
    written.current = state
    writeAddress()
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
    return '' // such as a state that refers to itself: the address then carries none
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
