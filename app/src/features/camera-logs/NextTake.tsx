import { Pencil, Plus } from 'lucide-react'
import type { TakeTexts } from '@/data/records/project-sections/cameraLogs'
import { useTranslation } from '@/i18n'
import { Button, Segmented } from '@/shared/components'
import { useOwnButton } from '@/shared/hooks/ui/usePageAction'
import { CameraMark } from './CameraMark'
import './NextTake.css'

interface NextTakeProps {
  next: TakeTexts
  /** The take that it follows. */
  latestId: string | undefined
  letters: readonly string[]
  onCamera: (letter: string) => void
  /** Logs the next take with a single press. */
  onLog: () => void
  /** Opens the form, for another scene, lens or roll. */
  onChange: () => void
}

/** Always within reach of the thumb: what the next take will say, and the button that logs it. */
export function NextTake({ next, latestId, letters, onCamera, onLog, onChange }: NextTakeProps) {
  const { t } = useTranslation()
  useOwnButton()
  const { camera = '', scene, slate, take = '', roll, lens } = next
  const words = [
    scene && t('cameraLogs.next.scene', 'Scene {scene}', { scene }),
    slate && t('cameraLogs.next.slate', 'Slate {slate}', { slate }),
    roll && t('cameraLogs.roll', 'Roll {roll}', { roll }),
    lens,
  ].filter(Boolean)
  return (
    <section className="next-take" aria-label={t('cameraLogs.next.title', 'Next take')}>
      {letters.length > 1 && (
        <Segmented
          label={t('cameraLogs.columns.camera', 'Camera')}
          value={camera}
          onChange={onCamera}
          segments={letters.map((letter) => ({ value: letter, label: <CameraMark letter={letter} /> }))}
        />
      )}
      <button type="button" className="set-up" onClick={onChange}>
        <span className="grow">{words.join(' · ') || t('cameraLogs.next.setUp', 'Scene, lens, roll')}</span>
        <Pencil aria-hidden="true" />
        <span className="sr-only">{t('cameraLogs.next.change', 'Change before logging')}</span>
      </button>
      <Button
        // Whoever has just chosen the other camera means this press.
        key={camera}
        variant="primary"
        icon={Plus}
        className="log"
        // A take without a number, such as "PU", is followed by one of the same name.
        meaning={`${latestId} ${scene} ${slate} ${take}`}
        onClick={onLog}
      >
        {t('cameraLogs.next.log', 'Log take {take}', { take })}
      </Button>
    </section>
  )
}
