import { useState } from 'react'

/**
 * The record that a form has open, as its list has it now: what others correct meanwhile then shows, and isn't taken back
 * by saving. Once somebody deletes it, the form goes on with its last state, so that nothing typed is lost.
 */
export function useOpenRecord<T extends object, Opened extends { id?: string | undefined }>(
  list: readonly (T & { id: string })[] | undefined,
  opened: Opened | null | undefined,
): { record: (T & { id: string }) | Opened | null; isGone: boolean } {
  const current = opened?.id ? list?.find(({ id }) => id === opened.id) : undefined
  const [last, setLast] = useState(current)
  if (current && current !== last) setLast(current)
  const isGone = !current && last !== undefined && last.id === opened?.id
  return { record: current ?? (isGone ? last : (opened ?? null)), isGone }
}
