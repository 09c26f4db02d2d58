/*
 * Draws the tab bar of a project from the tabs it shows and keeps the choice in the address.
 * Selecting a tab writes ?tab=, from which the active tab is meant to follow, so no state is held
 * here.
 */
import { useSearchParams } from 'react-router'
import { useTranslation } from '@/i18n'
import { TabBar } from '@/shared/components'
import { useActiveProjectTab } from '@/shared/hooks/projects/useActiveProjectTab'
import { useShownProjectTabs } from '@/shared/hooks/projects/useTabsOfProject'
import { AddTabMenu } from './AddTabMenu'

/** The project's sections. Phones switch them in the bottom bar. */
export function WorkspaceTabs({ projectId, idBase }: { projectId: string; idBase: string }) {
  const { t } = useTranslation()
  const tabs = useShownProjectTabs(projectId)
  const active = useActiveProjectTab()
  // Setting an object replaces the whole query, so other parameters go when the tab changes.
  const [, setSearch] = useSearchParams()
  if (!active) return null
  return (
    <TabBar
      label={t('workspace.tabs', 'Project sections')}
      tabs={tabs.map(({ id, group, titleKey, title }) => ({ id, group, label: t(titleKey, title) }))}
      activeId={active.id}
      onSelect={(id) => setSearch({ tab: id })}
      idBase={idBase}
      end={<AddTabMenu projectId={projectId} />}
    />
  )
}
