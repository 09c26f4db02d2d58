/*
 * Turns the gear of the chosen categories into labels and hands them to LabelDialog. The ids may
 * belong to regular categories or to temporary gear, as both are searched.
 */
import { camerasOnLabels, comingItems, detailsOf } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { LabelDialog } from '@/shared/components/labels/LabelDialog'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { useHolder } from '../gearListView'

interface CategoryLabelsProps {
  categoryIds: readonly string[]
  onClose: () => void
}

/** One for each unit: of eight lens cases that look alike, each says what lies in it. */
export default function CategoryLabels({ categoryIds, onClose }: CategoryLabelsProps) {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  // Without a project the defaults leave nothing to label instead of failing.
  const { name = '', categories = [], temporaryGear = [], settings } = useHolder((project) => project) ?? {}
  const labelled = [...categories, ...temporaryGear].filter(({ id }) => categoryIds.includes(id))
  // Serial numbers go to units by position. A quantity of 2.5 gives two units, 0 still gives one,
  // and a unit without a number gets an empty text.
  return (
    <LabelDialog
      things={comingItems(labelled).map((item) => ({
        title: item.name,
        subtitle: name,
        units: Array.from(
          { length: Math.max(1, Math.trunc(item.quantity)) },
          (_, unit) => item.serial_numbers?.[unit] ?? '',
        ),
        marks: camerasOnLabels(item, { settings }, deviceCatalog),
        note: detailsOf(t, item) || undefined,
      }))}
      onClose={onClose}
    />
  )
}
