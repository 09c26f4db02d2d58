import { useMemo, useRef, useState } from 'react'
import { categoryDisplayName, type GearSuggestion } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { sayTooMany } from '@/shared/components/sayTooMany'
import { useNewRows } from '@/shared/hooks/projects/useNewRows'
import { isBeginningOf, splitCountedName, splitTypedName } from '@/shared/utils/countedName'
import { findDuplicateGearItems } from '@/shared/utils/duplicateDetector'
import { mostOfRow } from '@/shared/utils/mostOfRow'
import { readQuantity } from '@/shared/utils/quantity'
import { whenIdle } from '@/shared/utils/whenIdle'
import { useGearList, useGearListView, useHolder } from '../gearListView'
import { useSuggested } from './useSuggested'

const noSuggestions: GearSuggestion[] = []

/** Says where the shown list has a thing already. A device of a similar name is another one; typed names vary. */
function useListedNote(name: string, isDevice: boolean): string | undefined {
  const { t } = useTranslation()
  const isTemporary = useGearListView(({ viewMode }) => viewMode === 'temporary')
  const categories = useHolder((project) =>
    name ? project?.[isTemporary ? 'temporaryGear' : 'categories'] : undefined,
  )
  const double = useMemo(
    () => (categories ? findDuplicateGearItems(name, categories)[0] : undefined),
    [name, categories],
  )
  if (!double || (isDevice && double.matchType === 'fuzzy')) return undefined
  const category = categoryDisplayName(t, double.categoryName)
  return double.matchType === 'exact'
    ? t('gearList.add.listed', 'Already in {category}', { category })
    : t('gearList.add.similar', 'Similar in {category}', { category })
}

/** What the row for adding and the phone's composer share: name, quantity, suggestions, and the way onto the
 * list. A function as target makes the category of the first item. */
export function useAddRow(target: string | (() => string) | undefined) {
  const { t } = useTranslation()
  const { actions } = useGearList()
  const rows = useNewRows()
  const [text, setText] = useState('')
  /** Null while the quantity follows the text, as in "3 sandbags". */
  const [quantityByHand, setQuantityByHand] = useState<string | null>(null)
  const [camera, setCamera] = useState<string | undefined>()
  /** A suggestion taken over into the field, from where the quantity is set first. */
  const taken = useRef<GearSuggestion | null>(null)
  const split = (typed: string) =>
    splitTypedName(typed, (whole) => taken.current?.name === whole || rows.findByName(whole) !== undefined)
  const counted = quantityByHand === null ? split(text) : undefined
  const name = counted?.name ?? text
  const quantity = quantityByHand ?? counted?.quantity ?? '1'
  const suggested = useSuggested(rows, name)
  const isForName = suggested.query === name
  const quantityOf = (chosen: GearSuggestion | undefined) =>
    counted && chosen && isBeginningOf(text, chosen.name) ? '1' : quantity

  const meant = name && isForName ? suggested.meant : undefined
  const listed = useListedNote(meant?.name ?? name, meant !== undefined)

  const add = (suggestion?: GearSuggestion) => {
    const chosen = suggestion ?? (taken.current?.name === name ? taken.current : undefined)
    if (!target || (!chosen && !name.trim())) return
    const units = Math.max(1, readQuantity(quantityOf(chosen)) ?? 1)
    if (units > mostOfRow) return sayTooMany(t)
    const options = { quantity: units, camera }
    const categoryId = typeof target === 'string' ? target : target()
    const named = isForName ? (suggested.named ?? null) : undefined
    actions.add(categoryId, [
      chosen ? rows.fromSuggestion(chosen, options) : rows.fromText(name, { ...options, named }),
    ])
    taken.current = null
    setText('')
    setQuantityByHand(null)
  }
  return {
    /** The text as it was typed, with its number. */
    text,
    setText: (typed: string) => {
      const called = splitCountedName(typed)
      if (called) setQuantityByHand(called.quantity)
      setText(called?.name ?? typed)
    },
    name,
    quantity,
    setQuantity: (typed: string) => {
      const next = typed.replace(/[^\d.,]/g, '')
      setQuantityByHand(next)
      // Whoever makes one of it says that the number belongs to the name. Any other takes its place.
      if (next && next !== '1') setText(split(text)?.name ?? text)
    },
    camera,
    setCamera,
    query: suggested.query,
    /** Reading thousands of devices may wait until the row stands. */
    prepare: () => void whenIdle(() => void rows.prepare()),
    // What was found for the last name is no help for the next one.
    suggestions: name ? suggested.suggestions : noSuggestions,
    meant,
    /** Where the list has the meant device already. */
    listed: meant && listed,
    asTyped: t('gearList.add.asTyped', 'Add “{name}”', { name }),
    /** Where the list has it, or something of nearly that name, unless a device is meant. */
    listedAsTyped: meant ? undefined : listed,
    add,
    /** Enter on the text itself. Somebody may type faster than the suggestions come. */
    submit: (_: string, isAsTyped: boolean) =>
      add(isAsTyped || isForName ? undefined : rows.suggestNow(name).meant),
    take: (suggestion: GearSuggestion) => {
      if (counted) setQuantityByHand(quantityOf(suggestion))
      taken.current = suggestion
      setText(suggestion.name)
    },
  }
}
