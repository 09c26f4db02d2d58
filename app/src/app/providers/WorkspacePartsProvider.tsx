/*
 * Reads the parts from a store outside React and spreads them over three contexts, one for each
 * kind.
 */
import type { ReactNode } from 'react'
import { useStore } from 'zustand'
import {
  GearSourcesContext,
  ProjectTabSectionsContext,
  ProjectTabsContext,
} from '@/shared/contexts/registries'
import { workspacePartsStore } from '../workspacePartsStore'

/** Hands on what features add to the page of a project. */
export function WorkspacePartsProvider({ children }: { children: ReactNode }) {
  // Without a selector this renders on every change of the store, but readers of a context whose
  // value stayed the same are not rendered for it.
  const { projectTabs, projectTabSections, gearSources } = useStore(workspacePartsStore)
  return (
    <ProjectTabsContext value={projectTabs}>
      <ProjectTabSectionsContext value={projectTabSections}>
        <GearSourcesContext value={gearSources}>{children}</GearSourcesContext>
      </ProjectTabSectionsContext>
    </ProjectTabsContext>
  )
}
