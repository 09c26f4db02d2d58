/*
 * Shows one of two faces of a tool run: progress with a cancel button while it works, otherwise
 * the start button with whatever the last run or the files give reason to say. The run itself
 * lives in `toolRun`, owned by the parent; this component reads its state and calls `prepare` and
 * `cancel`. A signature leads to a warning and doesn't block the start.
 */
import { useEffect, useEffectEvent } from 'react'
import { useTranslation } from '@/i18n'
import { Button, InlineErrorMessage, Notice } from '@/shared/components'
import { useOwnButton } from '@/shared/hooks/ui/usePageAction'
import { HelpingTool } from './HelpingTool'
import { RunProgress } from './RunProgress'
import { useToolErrorText } from './toolErrors'
import { useHasSignature } from './useHasSignature'
import type { useToolRun } from './useToolRun'

interface StartButtonProps {
  label: string
  files: readonly File[]
  /** Why the work can't start yet. */
  disabledReason?: string
  toolRun: ReturnType<typeof useToolRun>
  onStart: () => void
  /** Begins anew without the file that ended it. */
  onGoOn?: (without: File) => void
}

/** The one button of a tool. While it works there is its progress and a way to cancel; then what went wrong. */
export function StartButton({ label, files, disabledReason, toolRun, onStart, onGoOn }: StartButtonProps) {
  const { t } = useTranslation()
  const errorText = useToolErrorText()
  useOwnButton()
  const { run, cancel } = toolRun
  const isSigned = useHasSignature(files)
  const isWaiting = run.state === 'idle' && files.length > 0
  const prepare = useEffectEvent(toolRun.prepare)
  // Runs when waiting begins, not when one file is swapped for another, because `isWaiting` stays
  // true then. What `prepare` returns serves as the cleanup once waiting ends or the button goes
  // away.
  useEffect(() => (isWaiting ? prepare() : undefined), [isWaiting])
  if (run.state === 'running') {
    return (
      <div className="start">
        <RunProgress processor={run.processor} label={label} />
        <Button onClick={cancel}>{t('ui.cancel', 'Cancel')}</Button>
      </div>
    )
  }
  const error = run.state === 'idle' ? run.error : undefined
  // Without an error the name sought is undefined, which equals no file's name.
  const named = files.find(({ name }) => name === error?.details?.file)
  // Help falls back to the first file, while going on without a file needs a real match and at
  // least one other file.
  const file = named ?? files[0]
  return (
    <div className="start">
      {error && <InlineErrorMessage message={errorText(error)} />}
      {onGoOn && named && files.length > 1 && (
        <Button onClick={() => onGoOn(named)}>{t('pdfTools.goOnWithout', 'Go on without it')}</Button>
      )}
      {error && file && <HelpingTool error={error} file={file} />}
      {isSigned && (
        <Notice tone="warning">
          {t(
            'pdfTools.signed',
            'A file is certified by a signature. Changing it makes that signature invalid.',
          )}
        </Notice>
      )}
      <Button variant="primary" disabledReason={disabledReason} onClick={onStart}>
        {label}
      </Button>
    </div>
  )
}
