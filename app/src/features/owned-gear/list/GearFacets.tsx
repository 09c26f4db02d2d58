import { Layers, Trash2, TriangleAlert, Wrench } from 'lucide-react'
import { type ComponentProps, memo, useMemo } from 'react'
import { GEAR_CATEGORIES } from '@/data/devices'
import { gearConditions, gearStatuses } from '@/data/owned-gear'
import { useTranslation } from '@/i18n'
import { conditionLabel, statusLabel } from '@/shared/components/gearStateWords'
import { Facets } from '@/shared/components/ListPage'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { filterGear, type GearView, wholeRegister } from './gearFilter'

interface GearFacetsProps {
  items: readonly ListedGear[]
  view: GearView
  categoryName: (slug: string) => string
  onChange: (view: GearView) => void
}

const icons = { available: Layers, maintenance: Wrench, lost: TriangleAlert }

/** Which part of the register is shown. A second press takes a choice back. */
export const GearFacets = memo(function GearFacets({ items, view, categoryName, onChange }: GearFacetsProps) {
  const { t } = useTranslation()
  const there = useMemo(() => filterGear(items, wholeRegister), [items])
  const { isDeleted, ...shown } = view
  /** What a choice would leave, with the others as they are. */
  const facet = (id: string, label: string, choice: GearView, isCurrent: boolean) => ({
    id,
    label,
    count: filterGear(there, { ...shown, ...choice }).length,
    isCurrent: isCurrent && !isDeleted,
    onSelect: () => {
      const undo = Object.fromEntries(Object.keys(choice).map((field) => [field, undefined]))
      onChange({ ...shown, ...(isCurrent && !isDeleted ? undo : choice) })
    },
  })
  const deleted = items.length - there.length
  const categories = [...GEAR_CATEGORIES.map(({ slug }) => slug), '']
    .filter((slug) => there.some(({ __category }) => __category === slug))
    .map((slug) => facet(`category-${slug}`, categoryName(slug), { category: slug }, view.category === slug))
  const conditions = gearConditions
    .map((condition) =>
      facet(condition, conditionLabel(t, condition), { condition }, view.condition === condition),
    )
    .filter(({ count, isCurrent }) => count > 0 || isCurrent)
  const statuses = gearStatuses
    .filter((status) => status !== 'available')
    .map((status) => ({
      ...facet(status, statusLabel(t, status), { status }, view.status === status),
      icon: icons[status],
    }))
    .filter(({ count, isCurrent }) => count > 0 || isCurrent)
  const hasChoice = Object.values(view).some((choice) => choice !== undefined)
  const more: ComponentProps<typeof Facets>['entries'] = [
    ...statuses,
    ...(deleted > 0 || isDeleted
      ? [
          {
            id: 'deleted',
            label: t('ownedGear.deleted', 'Deleted'),
            count: deleted,
            icon: Trash2,
            isCurrent: Boolean(isDeleted),
            onSelect: () => onChange(isDeleted ? wholeRegister : { isDeleted: true }),
          },
        ]
      : []),
  ]
  const part = (title: string, entries: ComponentProps<typeof Facets>['entries']) =>
    entries.length ? [title, ...entries] : []
  return (
    <Facets
      label={t('ownedGear.parts', 'Parts of the register')}
      entries={[
        {
          id: 'all',
          label: t('ownedGear.all', 'All items'),
          count: there.length,
          icon: Layers,
          isCurrent: !hasChoice,
          onSelect: () => onChange(wholeRegister),
        },
        ...part(t('ownedGear.category', 'Category'), categories),
        ...part(t('ownedGear.condition', 'Condition'), conditions),
        ...part(t('ownedGear.more', 'More'), more),
      ]}
    />
  )
})
