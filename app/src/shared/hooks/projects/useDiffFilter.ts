import { useStore } from 'zustand'
import { createStore } from 'zustand/vanilla'
import type { DiffFilter } from '@/data/projects'

interface DiffView {
  /** The project whose gear list is narrowed. */
  projectId: string | null
  filter: DiffFilter
  /** Whether rows show what happened to them. */
  hasMarks: boolean
}

/** Which changes gear lists show since their last export. It is gone with the page: nobody should miss rows tomorrow. */
const diffView = createStore<DiffView>(() => ({ projectId: null, filter: 'all', hasMarks: true }))

export const setDiffFilter = (projectId: string, filter: DiffFilter): void =>
  diffView.setState({ projectId, filter })

export const toggleDiffMarks = (): void => diffView.setState(({ hasMarks }) => ({ hasMarks: !hasMarks }))

/** What the project's gear list is narrowed to. */
export const useDiffFilter = (projectId: string): DiffFilter =>
  useStore(diffView, (view) => (view.projectId === projectId ? view.filter : 'all'))

export const useDiffMarks = (): boolean => useStore(diffView, ({ hasMarks }) => hasMarks)
