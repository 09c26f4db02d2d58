/*
 * Lets the user pick a department and shows how many items each one holds. The counts come from
 * the project, the choice from the view store, and picking a department also sets the view mode
 * back to permanent.
 */
import { useAppStateShallow } from '@/core/state'
import { useTranslation } from '@/i18n'
import { Segmented } from '@/shared/components'
import { gearSections, sectionOf } from '../../../hooks/gear-list/gearGroups'
import { useGearList, useGearListView } from '../../../hooks/gear-list/gearListView'
import { sectionName } from '../../category-item/gearWords'

export function GearListTools() {
  const { t } = useTranslation()
  const { projectId, view } = useGearList()
  const section = useGearListView((state) => state.section)
  // Builds a new object on each run, hence the shallow comparison: equal sums do not cause a
  // render. An unknown project gives no sums, shown as 0.
  const counts = useAppStateShallow(({ projects }) => {
    const sums: Record<string, number> = {}
    for (const category of projects.find(({ id }) => id === projectId)?.categories ?? []) {
      const key = sectionOf(category)
      // Two categories of one section with 3 and 4 items add up to 7.
      sums[key] = (sums[key] ?? 0) + category.items.length
    }
    return sums
  })
  return (
    <div className="tools">
      <Segmented
        label={t('gearList.sections.label', 'Department')}
        pills
        value={section}
        onChange={(next) => view.setState({ section: next, viewMode: 'permanent' })}
        segments={gearSections.map((value) => ({
          value,
          label: sectionName(t, value),
          count: counts[value] ?? 0,
        }))}
      />
    </div>
  )
}
