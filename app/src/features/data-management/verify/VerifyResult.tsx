/*
 * Shows the outcome of a verification: a verdict with its headline, a row of figures, and the
 * files behind them. The verdict is safe only for a run that reached its end with a sound report.
 * The figures come from the full report, while the rows beneath are cut to a limit, so the two can
 * differ in number. Without a hash list the figures give way to a hint to choose the folder above.
 */
import { isSound, type VerifyProblemKind, type VerifyReport } from '@/data/offloads'
import { type Translate, useTranslation } from '@/i18n'
import { VerdictMark } from '../transfer/CopyResult'
import { StatChip } from './StatChip'
import './VerifyResult.css'

/**
 * Caps the problems and the unlisted files separately, which keeps the page light on a badly
 * damaged drive. With 350 missing files the chip says 350 and 200 rows follow. Faulty hash lists
 * are not capped.
 */
const mostShown = 200

/**
 * There is no default case on purpose of the type: under strict null checks, a kind added to
 * VerifyProblemKind without a text here fails to compile.
 */
function problemText(t: Translate, kind: VerifyProblemKind): string {
  switch (kind) {
    case 'differs':
      return t('dataManagement.problem.differs', 'Differs')
    case 'missing':
      return t('dataManagement.problem.missing', 'Missing')
    case 'unreadable':
      return t('dataManagement.verify.unreadable', 'Can’t be read')
    case 'name-not-allowed':
      return t('dataManagement.verify.notAllowed', 'Name not allowed')
  }
}

interface VerifyResultProps {
  /**
   * May be partial, when the run failed on its way; isWhole tells the two apart.
   */
  report: VerifyReport
  /** Every file was looked at. */
  isWhole: boolean
  name: string | undefined
}

export function VerifyResult({ report, isWhole, name = '' }: VerifyResultProps) {
  const { t } = useTranslation()
  const { lists, files, equal, sizeOnly, problems, unlisted } = report
  // Both parts are needed: a report can look sound merely because the reading stopped before it
  // met a damaged file.
  const isFine = isWhole && isSound(report)
  // Counts over the whole list of problems, not over the rows shown. A count of 0 also leaves the
  // chip without its danger tone.
  const count = (kind: VerifyProblemKind) => problems.filter((problem) => problem.kind === kind).length
  // A list with a fault gets its own row ahead of the files.
  const faulty = lists.filter(({ fault }) => fault)
  // Two kinds share the "Not read" chip, since in neither case was the content compared: 2
  // unreadable files and 1 with a forbidden name give 3. Their rows still tell them apart.
  const others = count('unreadable') + count('name-not-allowed')
  return (
    <div className="verify-result">
      <div className="line">
        <VerdictMark verdict={isFine ? 'safe' : 'unsafe'} />
        <div>
          <h3>
            {isFine
              ? t('dataManagement.verify.sound', '{name} is as it was copied', { name })
              : t('dataManagement.verify.unsound', '{name} is not verified', { name })}
          </h3>
          {!lists.length && (
            <p className="secondary">
              {t(
                'dataManagement.verify.noLists',
                'There is no hash list in this folder. Choose the one above it.',
              )}
            </p>
          )}
        </div>
      </div>
      {lists.length > 0 && (
        <div className="chips">
          <StatChip
            label={t('dataManagement.verify.equal', 'of {count} files equal', { count: files })}
            value={equal}
            tone={equal === files ? 'success' : undefined}
            testid="dm-verify-equal"
          />
          <StatChip
            label={t('dataManagement.problem.differs', 'Differs')}
            value={count('differs')}
            tone={count('differs') ? 'danger' : undefined}
            testid="dm-verify-differs"
          />
          <StatChip
            label={t('dataManagement.problem.missing', 'Missing')}
            value={count('missing')}
            tone={count('missing') ? 'danger' : undefined}
            testid="dm-verify-missing"
          />
          {others > 0 && (
            <StatChip label={t('dataManagement.verify.notRead', 'Not read')} value={others} tone="danger" />
          )}
          {sizeOnly > 0 && (
            <StatChip
              label={t('dataManagement.verify.sizeOnly', 'Only their size is known')}
              value={sizeOnly}
              tone="warning"
            />
          )}
          {unlisted.length > 0 && (
            <StatChip
              label={t('dataManagement.verify.unlisted', 'Not in the list')}
              value={unlisted.length}
              tone="warning"
              testid="dm-verify-unlisted"
            />
          )}
        </div>
      )}
      <ul>
        {faulty.map(({ path }) => (
          <li key={path}>
            <b>{path}</b>
            <span className="is-bad">
              {t('dataManagement.verify.badList', 'This hash list is not whole')}
            </span>
          </li>
        ))}
        {problems.slice(0, mostShown).map(({ path, kind }) => (
          <li key={path}>
            <b>{path}</b>
            <span className="is-bad">{problemText(t, kind)}</span>
          </li>
        ))}
        {unlisted.slice(0, mostShown).map((path) => (
          <li key={path}>
            <b>{path}</b>
            <span className="secondary">{t('dataManagement.verify.unlisted', 'Not in the list')}</span>
          </li>
        ))}
      </ul>
    </div>
  )
}
