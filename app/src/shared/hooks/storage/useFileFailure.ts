import { useCallback } from 'react'
import { useTranslation } from '@/i18n'
import { useKeepsBackups } from './useKeepsBackups'

/** What to say when a file was not stored. In a private window neither another try nor free space would help. */
export function useFileFailure(): (otherwise: string) => string {
  const { t } = useTranslation()
  const keepsFiles = useKeepsBackups()
  return useCallback(
    (otherwise) =>
      keepsFiles
        ? otherwise
        : t(
            'ui.files.privateWindow',
            'Private windows keep no files. Open Kelvora in a normal window to add them.',
          ),
    [t, keepsFiles],
  )
}
