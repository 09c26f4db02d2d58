/*
 * Builds one menu from the views of the board, if there are some, the sort orders and the switch
 * for automatic backups, with lines between them. View and order belong to the caller, who hears
 * of a choice through `setView` and `setSortBy`; the backup switch reads and writes the UI context
 * itself.
 */
import type { ReactElement } from 'react'
import { useTranslation } from '@/i18n'
import { Menu } from '@/shared/components'
import { useUiContext } from '@/shared/contexts/appContexts'
import type { BoardView } from './boardContext'
import type { ProjectOrder } from './useDashboardFilters'

interface ViewMenuProps {
  trigger: ReactElement
  /**
   * The order of its keys is the order of the entries in the menu.
   */
  orders: Record<ProjectOrder, string>
  sortBy: ProjectOrder
  setSortBy: (order: ProjectOrder) => void
  /** Views of the board, where the page has no room for them. */
  views?: readonly { value: BoardView; label: string; count: number }[]
  view?: BoardView
  setView?: (view: BoardView) => void
}

/** How the projects are arranged, and on phones which. Loads with the first press. */
export default function ViewMenu({
  trigger,
  orders,
  sortBy,
  setSortBy,
  views = [],
  view,
  setView,
}: ViewMenuProps) {
  const { t } = useTranslation()
  const { showAutoBackups, setShowAutoBackups } = useUiContext()
  return (
    <Menu
      defaultOpen
      trigger={trigger}
      items={[
        ...views.map(({ value, label, count }) => ({
          label,
          detail: count,
          checked: value === view,
          closes: true,
          onSelect: () => setView?.(value),
        })),
        views.length > 0 && 'line',
        ...(Object.keys(orders) as ProjectOrder[]).map((order) => ({
          label: orders[order],
          checked: order === sortBy,
          closes: true,
          onSelect: () => setSortBy(order),
        })),
        'line',
        {
          label: t('deviceBackups.title', 'Automatic backups'),
          checked: showAutoBackups,
          closes: true,
          // Flips the value of this render, while the entries above set a fixed one.
          onSelect: () => setShowAutoBackups(!showAutoBackups),
        },
      ]}
    />
  )
}
