import { FolderPlus, ListPlus, Package, Plus } from 'lucide-react'
import { type Ref, useMemo, useState } from 'react'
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
  item: ListedGear
}

interface QuickAddProps {
  offer: OwnGearOffer
  /** The group to which gear is added; empty where the gear itself tells. */
  group: string
  input: Ref<HTMLInputElement>
  onAdd: (line: NewLine) => void
  onPick: () => void
  onAddGroup: () => void
  /** Called by Enter in the empty field. */
  onDone: () => void
}

const mostShown = 8

/** "2 tarn": how many, and what. Enter takes the first that fits, or the text as it stands. */
export function QuickAdd({ offer, group, input, onAdd, onPick, onAddGroup, onDone }: QuickAddProps) {
  const { t, locale } = useTranslation()
  const isPhone = useMediaQuery('(max-width: 767px)')
  const [text, setText] = useState('')
  const counted = splitTypedName(text, (whole) =>
    offer.offered.some(({ __title }) => __title.toLowerCase() === whole.toLowerCase()),
  )
  const wanted = counted?.name ?? text
  const quantity = Number(counted?.quantity) || 1
  const suggestions = useMemo((): GearSuggestion[] => {
    if (!wanted.trim()) return []
    const texts = ({ __title, __deviceName, __deviceBrand, serial_numbers = [], asset_tag }: ListedGear) => [
      __title,
      __deviceName,
      __deviceBrand,
      ...serial_numbers,
      asset_tag,
    ]
    return rankMatches(offer.offered, wanted, texts)
      .slice(0, mostShown)
      .map((item) => {
        const { price = 0 } = offer.lineOf(item)
        const free = offer.freeOf(item.id) ?? 0
        return {
          id: item.id,
          name: item.__title,
          item,
          icon: <Package />,
          label: <Marked text={item.__title} query={wanted} />,
          detail: [
            t('subrentals.form.freeShort', '{count} free', { count: free }),
            price > 0 && formatSum(price, locale),
          ]
            .filter(Boolean)
            .join(' · '),
        }
      })
  }, [offer, wanted, t, locale])
  const add = (line: NewLine) => {
    onAdd(line)
    setText('')
  }
  const addGear = ({ item }: GearSuggestion) =>
    add(offer.lineOf(item, isBeginningOf(text, item.__title) ? 1 : quantity))
  const addTyped = () => add({ name: wanted.trim(), quantity, price: 0 })
  /** As Enter would take it. */
  const keepTyped = () => {
    const [meant] = suggestions
    if (meant) addGear(meant)
    else if (wanted.trim()) addTyped()
  }
  const label = group
    ? t('subrentals.form.addTo', 'Add gear to {group}', { group })
    : t('subrentals.form.add', 'Add gear, such as “2 Tarn K6”')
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
