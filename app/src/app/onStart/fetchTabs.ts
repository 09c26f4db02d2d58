import { loadWorkspaceParts } from '../workspacePartsStore'

/** Whoever opens the first project finds its tabs there, in the bar of phones too. */
export default function fetchTabs(): Promise<void> {
  return loadWorkspaceParts().catch(() => {}) // The page of a project asks for them again.
}
