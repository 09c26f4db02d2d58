import { RotateCw } from 'lucide-react'
import { useState } from 'react'
import { turnPicture, turnQuad } from '@/data/scanner'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import { reportWarn } from '@/shared/services/logger'
import type { ScanPage } from './scanPages'

/** The photo turns too: its corners can still be adjusted, and the sheet stays upright. */
async function turnPage({ imageBlob, filterSourceBlob = imageBlob, photoBlob, corners }: ScanPage) {
  const [sheet, photo] = await Promise.all([
    turnPicture(filterSourceBlob),
    photoBlob && turnPicture(photoBlob),
  ])
  return {
    filterSourceBlob: sheet,
    ...(photo && { photoBlob: photo }),
    ...(corners && { corners: turnQuad(corners) }),
  }
}

interface TurnButtonProps {
  page: ScanPage
  onTurn: (changes: Partial<ScanPage>) => void
}

export function TurnButton({ page, onTurn }: TurnButtonProps) {
  const { t } = useTranslation()
  const [isTurning, setIsTurning] = useState(false)
  const turn = () => {
    setIsTurning(true)
    turnPage(page)
      .then(onTurn)
      // A page that can't be turned stays as it is, and the button can be pressed again.
      .catch((error: unknown) =>
        reportWarn({ message: 'A page was not turned', error, source: 'TurnButton' }),
      )
      .finally(() => setIsTurning(false))
  }
  return (
    <IconButton
      icon={RotateCw}
      label={t('documentScanner.actions.turn', 'Turn page')}
      busy={isTurning}
      onClick={turn}
    />
  )
}
