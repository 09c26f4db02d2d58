/*
 * Turns the keeping of several companies on and off, and lists the companies with what can be done
 * to each. The switch shows only while there are fewer than two of them, and it is disabled while
 * a change runs or a reason stands against it. Adding goes through CompanyForm; details, backup,
 * archiving and restoring belong to CompanyRow. Both components read the companies from
 * useCompanies and keep no copy of their own.
 */
import { Archive, ArchiveRestore, HardDriveDownload, Plus } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import {
  backUpCompany,
  beginCompanies,
  chooseCompany,
  endCompanies,
  useCompanies,
  useIssuer,
} from '@/core/companies'
import { useIsDownloaded } from '@/core/records'
import { useCurrentUid } from '@/data/auth'
import type { Company } from '@/data/records/companies'
import { useTranslation } from '@/i18n'
import { Badge, Button, Menu, ToggleSwitch } from '@/shared/components'
import { SettingsCard, SettingsRow } from '@/shared/components/SettingsCard'
import { Spinner } from '@/shared/components/Spinner'
import { useAwayWords } from '@/shared/components/sales'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { toSafeFileName } from '@/shared/utils/io/fileName'
import { saveFile } from '@/shared/utils/io/saveFile'
import { nowIso } from '@/shared/utils/plain'
import { CompanyForm } from './CompanyForm'

/** Whoever runs several businesses keeps their books apart here. */
export default function SettingsAccountingCompaniesRoute() {
  const { t } = useTranslation()
  const { companies, isMultiCompanyEnabled } = useCompanies()
  const { isAway } = useIssuer()
  const away = useAwayWords()
  const isDownloaded = useIsDownloaded()
  const offline = useOfflineReason()
  const hasAccount = !!useCurrentUid()
  // The first obstacle wins: an issuer that is away, then a missing network, then records that
  // have not all arrived. The last two count only with an account; without one the reason is the
  // empty string, so the switch works offline too. With an account and nothing in the way the
  // result is false, which also reads as no reason.
  const reason = isAway ? away[isAway] : hasAccount ? (offline ?? (!isDownloaded && away.arriving)) : ''
  const [isBusy, setIsBusy] = useState(false)
  const [isAdding, setIsAdding] = useState(false)
  // The switch shows isMultiCompanyEnabled and not a state of its own, so it moves when that value
  // changes and not with the click. After a failed start it needs no resetting.
  const change = async () => {
    // Turning off ends here; the busy state and the error handling below belong to turning on.
    if (isMultiCompanyEnabled) return void endCompanies()
    // Disables the switch and shows the spinner, so that beginCompanies can't be started a second
    // time while it runs.
    setIsBusy(true)
    try {
      await beginCompanies()
    } catch (error) {
      reportError({
        message: 'Companies could not be begun',
        error,
        source: 'SettingsAccountingCompaniesRoute',
      })
      showToast({
        type: 'error',
        message: t('accounting.company.failed', 'That did not work. Your books are as they were.'),
      })
    } finally {
      // Runs after a failure as well; otherwise the switch would stay disabled and could not be
      // tried again.
      setIsBusy(false)
    }
  }
  return (
    <SettingsCard
      text={
        isMultiCompanyEnabled
          ? t('accounting.company.text', 'Each has its own invoices, numbers, products and papers.')
          : t(
              'accounting.company.before',
              'Each then has its own invoices, numbers, products and papers. What there is now belongs to the first one.',
            )
      }
    >
      {companies.length < 2 && (
        <div className="settings-row">
          <ToggleSwitch
            label={t('accounting.company.enable', 'Keep several companies')}
            checked={isMultiCompanyEnabled}
            disabled={isBusy || !!reason}
            onChange={() => void change()}
          />
          {isBusy && <Spinner />}
        </div>
      )}
      {companies.length < 2 && reason && <p className="muted">{reason}</p>}
      {companies.map((company) => (
        <CompanyRow key={company.id} company={company} />
      ))}
      {isMultiCompanyEnabled && (
        <SettingsRow title="">
          <Button icon={Plus} onClick={() => setIsAdding(true)}>
            {t('accounting.company.add', 'Add company')}
          </Button>
        </SettingsRow>
      )}
      {isAdding && <CompanyForm onClose={() => setIsAdding(false)} />}
    </SettingsCard>
  )
}

/**
 * What a row offers depends on two things. An archived company has no button for its details but
 * can still be backed up, and the default company has neither Archive nor Restore in its menu, as
 * the condition on its id leaves that entry false.
 */
function CompanyRow({ company }: { company: Company }) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { activeCompanyId, defaultCompanyId, updateCompany } = useCompanies()
  const { id, name = '', archivedAt } = company
  const edit = () => {
    // The path below carries no company id, and the issuer page shows whichever company is active.
    // So the choice has to come before the navigation, or the details of another company would
    // open.
    chooseCompany(id)
    void navigate('/settings/accounting/issuer')
  }
  // Writes the backup as indented JSON, which people can read as well. The first ten characters of
  // an ISO time are year, month and day, so backups of one company sort by age when their names
  // are sorted.
  const save = async () => {
    const backup = await backUpCompany(id)
    const file = new Blob([JSON.stringify(backup, null, 2)], { type: 'application/json' })
    await saveFile(file, `${toSafeFileName(name, 'company')}-${nowIso().slice(0, 10)}.json`)
  }
  return (
    <SettingsRow
      title={
        <span className="line">
          <span className="clip">{name}</span>
          {id === activeCompanyId && <Badge>{t('accounting.company.isOpen', 'Open')}</Badge>}
          {archivedAt && <Badge>{t('accounting.products.archived', 'Archived')}</Badge>}
        </span>
      }
    >
      {!archivedAt && (
        <Button size="sm" onClick={edit}>
          {t('accounting.company.details', 'Business details')}
        </Button>
      )}
      <Menu
        trigger={<Button size="sm">{t('accounting.company.more', 'More')}</Button>}
        items={[
          {
            label: t('accounting.company.backup', 'Save a backup'),
            icon: HardDriveDownload,
            onSelect: () => void save(),
          },
          id !== defaultCompanyId &&
            (archivedAt
              ? {
                  label: t('accounting.company.restore', 'Restore'),
                  icon: ArchiveRestore,
                  // Null clears the mark. The row tests archivedAt just for being set, so null and
                  // a field that was never there both mean a company in use.
                  onSelect: () => updateCompany({ ...company, archivedAt: null }),
                }
              : {
                  label: t('accounting.company.archive', 'Archive'),
                  icon: Archive,
                  // Archiving sets a time on a copy of the record and leaves the other fields
                  // alone, which is why Restore can undo it by clearing that one field.
                  onSelect: () => updateCompany({ ...company, archivedAt: nowIso() }),
                }),
        ]}
      />
    </SettingsRow>
  )
}
