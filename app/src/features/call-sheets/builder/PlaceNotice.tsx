/*
 * Shows a warning when the place on the sheet differs from the one a scene is shot at, and lets
 * the user settle it. Either button writes a place for the date through setPlaceOfDay, so keeping
 * the present place is also stored as a decision. A place already rejected is not offered again.
 */
import type { PlaceQuestion } from '@/data/call-sheets'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { setPlaceOfDay } from '../setPlaceOfDay'

interface PlaceNoticeProps {
  projectId: string
  question: PlaceQuestion
}

/** Asks above a sheet where its day is shot, before the crew drives to the wrong place. */
export function PlaceNotice({ projectId, question }: PlaceNoticeProps) {
  const { t } = useTranslation()
  const { date, here, proposed, sceneNumber } = question
  // Both texts get the same names; a place without one leaves its spot in the sentence empty.
  const names = { here: here.name ?? '', place: proposed.name ?? '' }
  return (
    <Notice
      tone="warning"
      actions={
        <>
          <Button data-edits size="sm" onClick={() => setPlaceOfDay(projectId, date, proposed.id, t)}>
            {t('callSheet.places.useProposed', 'Use {place}', names)}
          </Button>
          {here.status !== 'rejected' && (
            <Button data-edits size="sm" onClick={() => setPlaceOfDay(projectId, date, here.id, t)}>
              {t('callSheet.places.keep', 'Keep {here}', names)}
            </Button>
          )}
        </>
      }
    >
      {t('callSheet.places.proposed', 'The sheet leads to {here}, but scene {number} is shot at {place}.', {
        ...names,
        number: sceneNumber,
      })}
    </Notice>
  )
}
