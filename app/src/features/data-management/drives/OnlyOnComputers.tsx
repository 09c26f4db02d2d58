import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'

/** Most phones, and some browsers, let no page write to drives. */
export function OnlyOnComputers() {
  const { t } = useTranslation()
  return (
    <Notice title={t('dataManagement.unsupported.title', 'Copy on a computer')} data-testid="dm-unsupported">
      {t(
        'dataManagement.unsupported.text',
        'This browser can’t write to drives. Open this day in Chrome or Edge on a computer; all that you set up here is there too.',
      )}
    </Notice>
  )
}
