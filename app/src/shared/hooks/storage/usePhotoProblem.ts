import { useCallback } from 'react'
import { useTranslation } from '@/i18n'
import { useFileFailure } from './useFileFailure'

/** Why a photo was not taken in. */
export function usePhotoProblem(): (problem: 'unreadable' | 'notKept', name: string) => string {
  const { t } = useTranslation()
  const explain = useFileFailure()
  return useCallback(
    (problem, name) =>
      problem === 'unreadable'
        ? t('ownedGear.photo.unreadable', '{name} can’t be read. Choose a JPG, PNG or HEIC.', { name })
        : explain(
            t(
              'ownedGear.photo.notKept',
              'The photo was not kept. Free some space on this device and try again.',
            ),
          ),
    [t, explain],
  )
}
