import { useCallback } from 'react'
import { DocumentError } from '@/data/documents/services/documentFiles'
import { useTranslation } from '@/i18n'
import { useFileFailure } from './useFileFailure'

/** Why a paper was not stored with its project, and what to do. */
export function useDocumentFailure(): (error: unknown, name: string) => string {
  const { t } = useTranslation()
  const explain = useFileFailure()
  return useCallback(
    (error, name) => {
      switch (error instanceof DocumentError ? error.reason : null) {
        case 'size':
          return t('documents.error.size', '{name} is too large. Files may have up to 10 MB.', { name })
        case 'type':
          return t(
            'documents.error.type',
            '{name} can’t be stored. Use a PDF, a picture, a Word file or a text.',
            { name },
          )
        case 'missing':
          return t('documents.error.gone', 'Somebody has deleted this document meanwhile.')
        case 'readOnly':
          return t('sharing.readOnly.refused', 'You can read this project, but not change it.')
        default:
          return explain(
            t('documents.error.notStored', '{name} was not stored. Free some space and try again.', { name }),
          )
      }
    },
    [t, explain],
  )
}
