import { Archive, LayoutGrid, type LucideIcon, Trash2 } from 'lucide-react'
import { useTranslation } from '@/i18n'
import type { Project } from '@/types'
import type { BoardView } from './boardContext'

export const viewAddresses: Record<BoardView, string> = {
  active: '/',
  archived: '/archived',
  trash: '/trash',
}

const icons: Record<BoardView, LucideIcon> = { active: LayoutGrid, archived: Archive, trash: Trash2 }

function countOf(projects: readonly Project[], view: BoardView): number {
  return projects.filter(({ deletedAt, archived }) =>
    view === 'trash' ? deletedAt : !deletedAt && Boolean(archived) === (view === 'archived'),
  ).length
}

/** The active, archived and deleted projects as places to go to. */
export function useBoardViews(projects: readonly Project[]) {
  const { t } = useTranslation()
  const labels: Record<BoardView, string> = {
    active: t('dashboard.views.active', 'Active'),
    archived: t('archived.title', 'Archived'),
    trash: t('trash.title', 'Trash'),
  }
  return (['active', 'archived', 'trash'] as const).map((value) => ({
    value,
    label: labels[value],
    icon: icons[value],
    count: countOf(projects, value),
  }))
}
