import { useLocation } from 'react-router'
import { useAppState } from '@/core/state'
import { useTranslation } from '@/i18n'

const projectAddress = /^\/(?:p|project)\/([^/]+)\/?$/

/** Id and name of the project whose workspace is open; null elsewhere. */
export function useOpenProject(): { id: string; name: string } | null {
  const key = projectAddress.exec(useLocation().pathname)?.[1]
  const wanted = key === undefined ? undefined : safeDecode(key)
  // Two texts, so that an edit of the gear list renders no frame.
  const id = useAppState(({ projects }) => projects.find((p) => p.slug === wanted || p.id === wanted)?.id)
  const name = useAppState(({ projects }) => projects.find((p) => p.id === id)?.name)
  const { t } = useTranslation()
  return wanted !== undefined && id !== undefined
    ? { id, name: name || t('project.untitled', 'Untitled project') }
    : null
}

function safeDecode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
