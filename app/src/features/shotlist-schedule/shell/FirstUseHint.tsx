import { useState } from 'react'
import { useCharacters, useFloorPlans, useScenes, useShots } from '@/core/preproduction'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'

const keyOf = (projectId: string) => `rigsheet_shotlist_hint_dismissed_${projectId}`

function isDismissed(projectId: string): boolean {
  try {
    return localStorage.getItem(keyOf(projectId)) === 'true'
  } catch {
    return false // Without storage the hint is shown: one too many does no harm.
  }
}

/** Says once in each project how it begins. */
export function FirstUseHint({ projectId }: { projectId: string }) {
  const { t } = useTranslation()
  const [isGone, setIsGone] = useState(() => isDismissed(projectId))
  const lists = [
    useScenes(projectId),
    useShots(projectId),
    useCharacters(projectId),
    useFloorPlans(projectId),
  ]
  if (isGone || lists.some(({ length }) => length)) return null
  const dismiss = () => {
    setIsGone(true)
    try {
      localStorage.setItem(keyOf(projectId), 'true')
    } catch {
      // Without storage the hint comes back next time.
    }
  }
  return (
    <Notice
      className="first-use"
      actions={<Button onClick={dismiss}>{t('preproduction.hint.dismiss', 'Dismiss')}</Button>}
    >
      {t(
        'preproduction.hint.text',
        'Start by importing a script or adding scenes — your shots, floor plans, and shooting schedule build from there.',
      )}
    </Notice>
  )
}
