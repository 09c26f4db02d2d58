/*
 * Puts the faults that stop a day's folders from being built into a warning: a line with the path
 * and what is wrong there, for five at most, then how many more there are. Each code shown goes
 * through issueText, whose phrase follows the path as the end of a sentence.
 */
import type { DayFolders } from '@/data/folder-templates'
import { type Translate, useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'

/**
 * Issues exist just on the failed result, so a caller has to check ok before it can pass them.
 */
type Issues = Extract<DayFolders, { ok: false }>['issues']

/** The codes of the naming rules in words. */
function issueText(t: Translate, code: string): string {
  // A code without a case of its own gets the general phrase, so its folder is still listed.
  switch (code) {
    case 'empty':
    case 'empty_segment':
      return t('dataManagement.folderFault.empty', 'has no name')
    case 'too_long':
      return t('dataManagement.folderFault.long', 'is too long for a drive')
    case 'control_char':
    case 'reserved_char':
      return t('dataManagement.folderFault.sign', 'has a character that drives refuse: < > : " | ? * / \\')
    case 'dot_only':
    case 'trailing_dot_or_space':
      return t('dataManagement.folderFault.dot', 'must not end with a dot or a space')
    case 'reserved_name':
      return t('dataManagement.folderFault.reserved', 'is a name that Windows keeps for itself')
    case 'duplicate_sibling':
      return t('dataManagement.folderFault.twice', 'is there twice')
    case 'absolute_path':
      return t('dataManagement.folderFault.absolute', 'must not begin with a slash')
    case 'missing':
      return t('dataManagement.folderFault.placeholder', 'has a placeholder that nothing fills here')
    default:
      return t('dataManagement.folderFault.other', 'can’t be a folder')
  }
}

/**
 * With 7 issues, five lines and "2 more" appear; with exactly 5, no count follows.
 */
const mostShown = 5

/** Why a template can't be made on a drive. */
export function FolderIssues({ issues }: { issues: Issues }) {
  const { t } = useTranslation()
  return (
    <Notice
      tone="warning"
      title={t('dataManagement.folderFault.title', 'These folders can’t be made')}
      data-testid="dm-folder-issues"
    >
      <ul>
        {issues.slice(0, mostShown).map(({ path, code }) => (
          <li key={`${path.join('/')} ${code}`}>
            <b>{path.join(' / ') || '–'}</b> {issueText(t, code)}
          </li>
        ))}
      </ul>
      {issues.length > mostShown && (
        <p className="muted">
          {t('dataManagement.more', '{count} more', { count: issues.length - mostShown })}
        </p>
      )}
    </Notice>
  )
}
