/*
 * Warns of files that a copy would leave out because the drive has others of the same name, and of
 * drives that couldn't be read. The report has three states: undefined while the comparison runs,
 * null when it failed, and otherwise the result.
 */
import type { CollisionReport } from '@/data/offloads'
import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'

/** Which files a drive won't take, before the copy begins. */
export function CollisionNotice({ report }: { report: CollisionReport | null | undefined }) {
  const { t, tPlural } = useTranslation()
  if (report === undefined) {
    return (
      <p className="secondary" aria-live="polite">
        {t('dataManagement.collisions.looking', 'Looking at what is on the drives')}
      </p>
    )
  }
  // Stays undefined without a report and is an empty string when every drive could be read. Both
  // are falsy and hide the paragraph on unreadable drives.
  const unknown = report?.unreadable.join(', ')
  // Silence needs a report with no collisions and no unreadable drive. A null report goes on to
  // the warning.
  if (report && !report.totalCollisions && !unknown) return null
  return (
    <Notice tone="warning">
      {report?.collisions.map(({ destinationLabel, count, sample }) => (
        <p key={destinationLabel}>
          {tPlural(
            'dataManagement.collisions.found',
            count,
            {
              one: '{drive} already has a file of this name with another size. It is not overwritten:',
              other:
                '{drive} already has {count} files of these names with other sizes. They are not overwritten:',
            },
            { drive: destinationLabel },
          )}{' '}
          <span className="names">
            {sample.join(', ')}
            {count > sample.length && ' …'}
          </span>
        </p>
      ))}
      {unknown && (
        <p>
          {t(
            'dataManagement.collisions.unreadable',
            'Can’t be read: {drives}. Plug the drive in again to see which files are there.',
            { drives: unknown },
          )}
        </p>
      )}
      {!report && (
        <p>
          {t(
            'dataManagement.collisions.unknown',
            'Card and drives could not be compared. Files that are there already are not overwritten.',
          )}
        </p>
      )}
    </Notice>
  )
}
