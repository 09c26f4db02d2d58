import { createStore } from 'zustand/vanilla'
import type { GearSource, ProjectTab, ProjectTabSection } from '@/shared/contexts/registries'

interface WorkspaceParts {
  projectTabs: readonly ProjectTab[]
  projectTabSections: readonly ProjectTabSection[]
  gearSources: readonly GearSource[]
}

/** What features add to the page of a project; empty until that page, or an idle moment, has fetched it. */
export const workspacePartsStore = createStore<WorkspaceParts>(() => ({
  projectTabs: [],
  projectTabSections: [],
  gearSources: [],
}))

export async function loadWorkspaceParts(): Promise<void> {
  const { projectTabs, projectTabSections, gearSources } = await import('./workspaceParts')
  workspacePartsStore.setState({ projectTabs, projectTabSections, gearSources })
}
