import { useRef, useState } from 'react'
import type { GearSuggestion } from '@/data/projects'
import { useNewRows } from '@/shared/hooks/projects/useNewRows'
import { splitCountedName } from '@/shared/utils/countedName'
import { readQuantity } from '@/shared/utils/quantity'
import { whenIdle } from '@/shared/utils/whenIdle'
import { useGearList } from '../gearListView'
import { useSuggested } from './useSuggested'

const noSuggestions: GearSuggestion[] = []

/** What the row for adding and the phone's composer share: name, quantity, suggestions, and the way onto the
 * list. A function as target makes the category of the first item. */
export function useAddRow(target: string | (() => string) | undefined) {
  const { actions } = useGearList()
  const rows = useNewRows()
  const [name, setName] = useState('')
  const [quantity, setQuantity] = useState('1')
  const [camera, setCamera] = useState<string | undefined>()
  /** A suggestion taken over into the field, from where the quantity is set first. */
  const taken = useRef<GearSuggestion | null>(null)
  const suggested = useSuggested(rows, name)
  const isForName = suggested.query === name

  const add = (suggestion?: GearSuggestion) => {
    const chosen = suggestion ?? (taken.current?.name === name ? taken.current : undefined)
    if (!target || (!chosen && !name.trim())) return
    const options = { quantity: Math.max(1, readQuantity(quantity) ?? 1), camera }
    const categoryId = typeof target === 'string' ? target : target()
    const named = isForName ? (suggested.named ?? null) : undefined
    actions.add(categoryId, [
      chosen ? rows.fromSuggestion(chosen, options) : rows.fromText(name, { ...options, named }),
    ])
    taken.current = null
    setName('')
    setQuantity('1')
  }
  return {
    name,
    setName: (text: string) => {
      const counted = splitCountedName(text)
      if (counted) setQuantity(counted.quantity)
      setName(counted?.name ?? text)
    },
    quantity,
    setQuantity: (text: string) => setQuantity(text.replace(/[^\d.,]/g, '')),
    camera,
    setCamera,
    query: suggested.query,
    /** Reading thousands of devices may wait until the row stands. */
    prepare: () => void whenIdle(() => void rows.prepare()),
    // What was found for the last name is no help for the next one.
    suggestions: name ? suggested.suggestions : noSuggestions,
    meant: name && isForName ? suggested.meant : undefined,
    add,
    /** Enter on the text itself. Somebody may type faster than the suggestions come. */
    submit: (_: string, isAsTyped: boolean) =>
      add(isAsTyped || isForName ? undefined : rows.suggestNow(name).meant),
    take: (suggestion: GearSuggestion) => {
      taken.current = suggestion
      setName(suggestion.name)
    },
  }
}
