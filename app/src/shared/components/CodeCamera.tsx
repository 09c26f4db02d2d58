/*
 * Shows the live picture in which useCodeReader looks for codes, handing each hit straight to
 * onCode. The hook's state decides what is drawn: the video, or a line of advice with typing as
 * the way out.
 */
import { useRef } from 'react'
import { useTranslation } from '@/i18n'
import { useCodeReader } from '@/shared/hooks/device/useCodeReader'

interface CodeCameraProps {
  className?: string
  onCode: (code: string) => void
}

/** The camera's picture, read for labels. Where there is none, it says what to do in its place. */
export function CodeCamera({ className, onCode }: CodeCameraProps) {
  const { t } = useTranslation()
  const video = useRef<HTMLVideoElement>(null)
  const state = useCodeReader(video, onCode)
  // In this state and the next no video is mounted, so the ref is null.
  if (state === 'missing') {
    return (
      <p className="secondary">
        {t(
          'scanner.missing',
          'What reads labels is not on this device yet. Go online once, or type the number.',
        )}
      </p>
    )
  }
  if (state === 'refused') {
    return (
      <p className="secondary">
        {t('scanner.refused', 'The camera is not available. Allow it in the browser, or type the number.')}
      </p>
    )
  }
  return <video ref={video} muted playsInline className={className} />
}
