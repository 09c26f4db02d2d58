import type { BugReport } from '@/data/bug-reports'
import type { Translate } from '@/i18n'

export const reportKindWord = (t: Translate, kind: BugReport['kind']): string =>
  kind === 'wish' ? t('admin.reports.wish', 'Wish') : t('admin.reports.fault', 'Fault')
