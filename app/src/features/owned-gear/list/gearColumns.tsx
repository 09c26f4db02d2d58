/*
 * Builds the columns of the owned gear list, where each `cell` turns one item into what is drawn.
 * Cells that need hooks are small components, so that their hooks run inside a component however
 * the list calls `cell`. What sets and projects say of an item comes from `useGearFacts`, so the
 * list has to stand inside a `GearFactsContext` provider: without one the facts are empty and
 * those cells stay blank.
 */
import { countGearProjects } from '@/data/analytics'
import { conditionOf, countUnits } from '@/data/owned-gear'
import { type Translate, useTranslation } from '@/i18n'
import { Badge } from '@/shared/components'
import { conditionLabel } from '@/shared/components/gearStateWords'
import type { ListColumn } from '@/shared/components/ListPage'
import { StoredPicture } from '@/shared/components/StoredPicture'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { formatAmount } from '@/shared/utils/readAmount'
import { isValueEstimated } from '../valueEach'
import { useGearFacts } from './gearFacts'
import { replacementOf } from './gearFilter'
import { UseChart } from './UseChart'
import { Whereabouts } from './Whereabouts'

const photo: ListColumn<ListedGear> = {
  id: 'photo',
  width: 36,
  from: 780,
  onPhone: 'side',
  cell: ({ photo_url }) => photo_url && <StoredPicture src={photo_url} alt="" className="gear-photo" />,
}

/** How many, what, where it is, and what it is worth. */
export const gearColumns = (
  t: Translate,
  { currencySign, hasPhotos }: { currencySign: string; hasPhotos: boolean },
): readonly ListColumn<ListedGear>[] => [
  {
    id: 'units',
    width: 34,
    onPhone: 'start',
    cell: (item) => (
      <span className="units">
        <b>{countUnits(item)}</b>×
      </span>
    ),
  },
  ...(hasPhotos ? [photo] : []),
  {
    id: 'name',
    label: t('ownedGear.item', 'Item'),
    onPhone: 'name',
    // An empty title falls back too, because of `||`.
    cell: (item) => item.__title || t('ownedGear.unnamed', 'Without a name'),
  },
  { id: 'sets', width: 92, from: 780, cell: ({ id }) => <SetChips id={id} /> },
  {
    id: 'today',
    label: t('ownedGear.today', 'Today'),
    onPhone: 'detail',
    cell: (item) => <Whereabouts item={item} />,
  },
  {
    id: 'used',
    label: t('ownedGear.projects', 'Projects'),
    width: 62,
    from: 780,
    onPhone: 'below',
    cell: ({ id }) => <Use id={id} />,
  },
  {
    id: 'condition',
    label: t('ownedGear.condition', 'Condition'),
    width: 88,
    from: 560,
    // Has no `onPhone`; for phones `Whereabouts` marks damaged items itself.
    cell: (item) => <Condition item={item} />,
  },
  {
    id: 'value',
    label: t('ownedGear.valueIn', 'Value, {currency}', { currency: currencySign }),
    width: 82,
    isNumber: true,
    // Phones have room for one of both.
    ...(!hasPhotos && { onPhone: 'end' as const }),
    // The worth of all units together: 3 units at 200 each give 600.
    cell: (item) => <Amount value={replacementOf(item)} isEstimated={isValueEstimated(item)} />,
  },
]

export function Amount({ value, isEstimated }: { value: number; isEstimated?: boolean }) {
  const { locale } = useTranslation()
  // Without a value the cell stays empty instead of showing a zero. An estimated one gets "≈ " in
  // front.
  return value > 0 && `${isEstimated ? '≈ ' : ''}${formatAmount(value, locale)}`
}

function SetChips({ id }: { id: string }) {
  const { t } = useTranslation()
  // An item in no set has no entry in the map, and so gets no chips.
  const names = useGearFacts().sets.get(id) ?? []
  // There is room for two names: of three sets the third isn't shown.
  return names.slice(0, 2).map((name, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: two sets may have one name
    <Badge key={index} title={`${t('ownedGear.memberOf', 'Member of')}: ${name}`}>
      <span className="clip">{name}</span>
    </Badge>
  ))
}

function Use({ id }: { id: string }) {
  const { uses, projects } = useGearFacts()
  // `uses` may have no entry for an item. `UseChart` then takes an empty list, and draws nothing
  // if `planned` is 0 too.
  return <UseChart months={uses.get(id)} planned={countGearProjects(id, projects)} />
}

function Condition({ item }: { item: ListedGear }) {
  const { t } = useTranslation()
  const condition = conditionOf(item)
  // Only these two conditions stand out; the others are written in the plain style.
  const needsCare = condition === 'damaged' || condition === 'out-of-service'
  return <span className={needsCare ? 'clip needs-care' : 'clip'}>{conditionLabel(t, condition)}</span>
}
