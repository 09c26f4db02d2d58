import { useState } from 'react'

interface History<Value> {
  past: readonly Value[]
  present: Value
  future: readonly Value[]
  /** The group of the last change: further ones of it are the same step. */
  group?: string
}

/** A value whose every change can be taken back. */
export function useHistory<Value>(first: Value) {
  const [history, setHistory] = useState<History<Value>>({ past: [], present: first, future: [] })
  return {
    value: history.present,
    /** Changes of the same `group` that follow each other, such as typed letters, are one step. */
    change: (next: (value: Value) => Value, group?: string) =>
      setHistory((before) => ({
        past: group && group === before.group ? before.past : [...before.past, before.present],
        present: next(before.present),
        future: [],
        group,
      })),
    undo: () =>
      setHistory((before) => {
        const { past, present, future } = before
        if (!past.length) return before
        return { past: past.slice(0, -1), present: past.at(-1) as Value, future: [present, ...future] }
      }),
    redo: () =>
      setHistory((before) => {
        const { past, present, future } = before
        if (!future.length) return before
        return { past: [...past, present], present: future[0] as Value, future: future.slice(1) }
      }),
    canUndo: history.past.length > 0,
    canRedo: history.future.length > 0,
    /** Begins a new history, for another file. */
    reset: (value: Value) => setHistory({ past: [], present: value, future: [] }),
  }
}
