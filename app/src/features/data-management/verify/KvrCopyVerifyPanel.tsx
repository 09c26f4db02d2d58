/*
 * Lets somebody pick a folder, has it read against its hash lists and shows how far that got and
 * what came of it. The state lives in useVerification; this panel only draws it and passes on the
 * two presses, start and cancel. While a run goes on, its partial report feeds the progress bar,
 * and afterwards the same report goes to VerifyResult. A failed run can still bring a report,
 * which is then shown as not whole.
 */
import { FolderSearch } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Button, Notice, ProgressBar } from '@/shared/components'
import { pickDirectory } from '../drives/usePickDrive'
import { useVerification } from './useVerification'
import { VerifyResult } from './VerifyResult'
import './KvrCopyVerifyPanel.css'

interface KvrCopyVerifyPanelProps {
  /** Another way to a folder than the browser's picker. */
  onRequestDirectoryHandle?: () => Promise<FileSystemDirectoryHandle | undefined>
}

/**
 * The arguments are bound here because useVerification calls its picker with none. It asks for
 * reading only, in line with the promise in the subtitle that nothing is written.
 */
const pickFolder = () => pickDirectory('drive', 'read')

/** Reads a card's copy, or a whole drive, against the hash lists that lie there. */
export function KvrCopyVerifyPanel({ onRequestDirectoryHandle = pickFolder }: KvrCopyVerifyPanelProps) {
  const { t } = useTranslation()
  // The hook sets cards only when a run has ended, so the empty default keeps the warning about
  // damaged copies away until then.
  const { status, name, report, cards = [], start, cancel } = useVerification(onRequestDirectoryHandle)
  // A file counts as done whatever its outcome was. With 90 equal, 4 known by size only and 6
  // problems, done is 100; of 200 files the bar stands at 0.5. As long as no file is counted the
  // bar gets 0, which avoids dividing by zero.
  const done = report ? report.equal + report.sizeOnly + report.problems.length : 0
  return (
    <section
      className="ui-card verify-panel"
      data-testid="dm-kvr-verify-panel"
      aria-labelledby="dm-kvr-verify-heading"
    >
      <h2 id="dm-kvr-verify-heading">
        {t('dataManagement.transfer.builtIn.verifier.title', 'Kelvora Copy — verify an existing offload')}
      </h2>
      <p className="secondary">
        {t(
          'dataManagement.transfer.builtIn.verifier.subtitle',
          'Re-read every file on a destination drive and check it against the MHL manifest. No writes — your drive is opened read-only.',
        )}
      </p>
      {status === 'running' && (
        <div className="running" aria-live="polite">
          <b>{name}</b>
          <ProgressBar
            value={report?.files ? done / report.files : 0}
            label={t('dataManagement.verify.reading', 'Reading files')}
          />
          <span className="secondary">
            {report
              ? t('dataManagement.result.of', '{done} of {all}', { done, all: report.files })
              : t('dataManagement.verify.looking', 'Looking for hash lists')}
          </span>
        </div>
      )}
      {status === 'failed' && (
        <Notice
          tone="error"
          title={t('dataManagement.verify.failed', 'The folder could not be read to its end')}
        >
          {t('dataManagement.verify.failedWhy', 'Is the drive still plugged in? Nothing on it was changed.')}
        </Notice>
      )}
      {report && status !== 'running' && (
        <VerifyResult report={report} isWhole={status === 'done'} name={name} />
      )}
      {cards.length > 0 && (
        <Notice
          tone="error"
          title={t('dataManagement.verdict.unsafe', 'Don’t format {card}', { card: cards.join(', ') })}
        >
          {t(
            'dataManagement.verify.copyAgain',
            'What was copied to this drive is damaged. Plug the card in, open it under its day, and copy it again.',
          )}
        </Notice>
      )}
      <footer>
        {status === 'running' ? (
          <Button onClick={cancel}>{t('ui.cancel', 'Cancel')}</Button>
        ) : (
          <Button variant={status === 'idle' ? 'primary' : 'default'} icon={FolderSearch} onClick={start}>
            {status === 'idle'
              ? t('dataManagement.verify.choose', 'Choose a card’s folder or a drive')
              : t('dataManagement.verify.another', 'Choose another folder')}
          </Button>
        )}
      </footer>
    </section>
  )
}
