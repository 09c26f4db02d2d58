/*
 * Turns typed text into new lines for a rental. The text is split into a count and a name, the
 * name is ranked against the gear and sets on offer, and the chosen suggestion builds its lines
 * for that count. Text can also be added as it stands, with a price of 0. All ways of adding end
 * in the same function, which hands the lines to the parent and empties the field.
 */
import { Boxes, FolderPlus, ListPlus, Package, Plus } from 'lucide-react'
import { type Ref, useMemo, useState } from 'react'
import type { GearSet } from '@/data/records/gearSets'
import { useTranslation } from '@/i18n'
import { Button, IconButton, type Suggestion, TypeaheadInput } from '@/shared/components'
import { Marked } from '@/shared/components/Marked'
import { formatSum } from '@/shared/components/sales'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { isBeginningOf, splitTypedName } from '@/shared/utils/countedName'
import { rankMatches } from '@/shared/utils/searchUtils'
import { whenLeft } from '@/shared/utils/whenLeft'
import type { NewLine } from './lineEdits'
import type { ListedGear, OwnGearOffer } from './useOwnGearOffer'

interface GearSuggestion extends Suggestion {
  /**
   * Makes the lines when they are needed, since the count is settled at the moment of adding.
   */
  linesOf: (quantity: number) => NewLine[]
}

interface QuickAddProps {
  offer: OwnGearOffer
  /** The group to which gear is added; empty where the gear itself tells. */
  group: string
  input: Ref<HTMLInputElement>
  onAdd: (lines: readonly NewLine[]) => void
  onPick: () => void
  onAddGroup: () => void
  /** Called by Enter in the empty field. */
  onDone: () => void
}

/**
 * Cut off after ranking, so these are the best matches.
 */
const mostShown = 8

/**
 * Tells the two kinds apart by the presence of the key, not by its value. A set must therefore not
 * carry a __title.
 */
const isSet = (ware: ListedGear | GearSet): ware is GearSet => !('__title' in ware)
const nameOf = (ware: ListedGear | GearSet): string => (isSet(ware) ? (ware.name ?? '') : ware.__title)

/**
 * The texts a search looks through. Gear is also found by brand, serial number or asset tag; a set
 * by its name alone.
 */
function textsOf(ware: ListedGear | GearSet) {
  if (isSet(ware)) return [ware.name]
  const { __title, __deviceName, __deviceBrand, serial_numbers = [], asset_tag } = ware
  return [__title, __deviceName, __deviceBrand, ...serial_numbers, asset_tag]
}

/** "2 tarn": how many, and what. Enter takes the first gear or set that fits, or the text as it stands. */
export function QuickAdd({ offer, group, input, onAdd, onPick, onAddGroup, onDone }: QuickAddProps) {
  const { t, tPlural, locale } = useTranslation()
  const isPhone = useMediaQuery('(max-width: 767px)')
  const [text, setText] = useState('')
  // The callback answers whether the whole text already is the name of some gear or set, in upper
  // or lower case. A name that starts with a number can so be told from a count.
  const counted = splitTypedName(text, (whole) =>
    [...offer.offered, ...offer.sets].some((ware) => nameOf(ware).toLowerCase() === whole.toLowerCase()),
  )
  const wanted = counted?.name ?? text
  // Without a count Number gives NaN, which becomes 1, and so does a typed 0. "2 tarn" gives 2,
  // with "tarn" as the name to look for.
  const quantity = Number(counted?.quantity) || 1
  const suggestions = useMemo((): GearSuggestion[] => {
    if (!wanted.trim()) return []
    const detailOf = (ware: ListedGear | GearSet, lines: readonly NewLine[]) => {
      // The price of one piece of gear or one set. Lines of 1 at 40 and 3 at 10 make 70; a line
      // without a quantity counts once. A total of 0 is left out of the detail.
      const price = lines.reduce((sum, line) => sum + (line.price ?? 0) * (line.quantity ?? 1), 0)
      const count = isSet(ware)
        ? tPlural('gearPicker.items', lines.length, { one: '{count} item', other: '{count} items' })
        : t('subrentals.form.freeShort', '{count} free', { count: offer.freeOf(ware.id) ?? 0 })
      return [count, price > 0 && formatSum(price, locale)].filter(Boolean).join(' · ')
    }
    return rankMatches<ListedGear | GearSet>([...offer.offered, ...offer.sets], wanted, textsOf)
      .slice(0, mostShown)
      .map((ware) => {
        const name = nameOf(ware)
        // Gear gives one line that carries the count, a set gives its lines once per count: 2 of a
        // set with 4 lines make 8 lines. linesOfSet is called anew for each, so the sets don't
        // share one result.
        const linesOf = (count: number) =>
          isSet(ware)
            ? Array.from({ length: count }, () => offer.linesOfSet(ware)).flat()
            : [offer.lineOf(ware, count)]
        return {
          id: ware.id,
          name,
          linesOf,
          icon: isSet(ware) ? <Boxes /> : <Package />,
          label: <Marked text={name} query={wanted} />,
          detail: detailOf(ware, linesOf(1)),
        }
      })
  }, [offer, wanted, t, tPlural, locale])
  const add = (lines: readonly NewLine[]) => {
    onAdd(lines)
    setText('')
  }
  // If the text as typed, number included, begins the name, the number belongs to the name. "2 ba"
  // for gear named "2 Bank Dimmer" adds one, while "2 tarn" for "Tarn K6" adds two.
  const addGear = ({ name, linesOf }: GearSuggestion) =>
    add(linesOf(isBeginningOf(text, name) ? 1 : quantity))
  const addTyped = () => add([{ name: wanted.trim(), quantity, price: 0 }])
  /** As Enter would take it. */
  const keepTyped = () => {
    // Runs when the focus leaves. Adding has emptied the text by then, so nothing is added twice;
    // blank text has no suggestions and adds nothing.
    const [meant] = suggestions
    if (meant) addGear(meant)
    else if (wanted.trim()) addTyped()
  }
  const label = group
    ? t('subrentals.form.addTo', 'Add gear to {group}', { group })
    : t('subrentals.form.add', 'Add gear, such as “2 Tarn K6”')
  // While there is text, the list also offers it as typed, with the count set apart: "3 lamp"
  // reads "3× lamp". Submitting an empty field calls onDone instead of adding a line.
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: hears the field in it
    <div className="subrental-add" onBlur={whenLeft(keepTyped)}>
      <Plus aria-hidden="true" />
      <TypeaheadInput
        ref={input}
        className="grow"
        value={text}
        placeholder={label}
        aria-label={label}
        enterKeyHint={wanted.trim() ? 'done' : 'next'}
        suggestions={suggestions}
        isFirstMeant
        {...(wanted.trim() && {
          asTyped: t('subrentals.form.asTyped', 'Add “{text}” as it is', {
            text: counted ? `${quantity}× ${wanted.trim()}` : wanted.trim(),
          }),
        })}
        onChange={setText}
        onSelect={addGear}
        onSubmit={() => (wanted.trim() ? addTyped() : onDone())}
      />
      <IconButton
        variant="default"
        icon={FolderPlus}
        label={t('subrentals.form.addGroup', 'Add group')}
        onClick={onAddGroup}
      />
      {isPhone ? (
        <IconButton
          variant="default"
          icon={ListPlus}
          label={t('subrentals.form.addMultiple', 'Add multiple')}
          onClick={onPick}
        />
      ) : (
        <Button icon={ListPlus} onClick={onPick}>
          {t('subrentals.form.addMultiple', 'Add multiple')}
        </Button>
      )}
    </div>
  )
}
