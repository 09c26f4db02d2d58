import { useSearchParams } from 'react-router'
import { type ProjectTab, useProjectTabs } from '@/shared/contexts/registries'

const defaultTab = 'gear-list'

/** The open project's tab, as the address names it; the gear list when it names none. */
export function useActiveProjectTab(): ProjectTab | undefined {
  const tabs = useProjectTabs()
  const [parameters] = useSearchParams()
  const wanted = parameters.get('tab') ?? (parameters.get('focus')?.startsWith('crew:') ? 'crew' : null)
  return tabs.find(({ id }) => id === wanted) ?? tabs.find(({ id }) => id === defaultTab) ?? tabs[0]
}
