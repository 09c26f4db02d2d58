import { useMemo } from 'react'
import { buildDuplicateName, type LookUpText, normalizeCrewDraft, normalizeText } from '@/data/projects'

/** The naming rules of projects in the user's language; `defaultNameKeys` are names that count as untitled. */
export function useProjectNormalizers(t: LookUpText, defaultNameKeys: ReadonlySet<string>) {
  return useMemo(
    () => ({
      normalizeText,
      normalizeCrewDraft,
      normalizeCategory: (value: unknown) => {
        const text = normalizeText(value)
        return defaultNameKeys.has(text) ? '' : text
      },
      buildDuplicateName: (name: unknown, projects: readonly { name?: string }[]) =>
        buildDuplicateName(name, projects, t, defaultNameKeys),
    }),
    [t, defaultNameKeys],
  )
}
