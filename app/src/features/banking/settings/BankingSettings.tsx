/*
 * Shows the settings of banking: the accounts with their bank connections, the switch for
 * automatic links, the weights, and the rules. Records are read through hooks, and small changes
 * such as archiving are saved at once by the banking core. Accounts and rules are edited in
 * dialogs, which two states open and close. While one is open, its record is looked up again by id
 * on each render, so the dialog gets the current one, and the one that was clicked if the list no
 * longer has it.
 */
import { Archive, ArchiveRestore, Pencil, Plus, Unlink } from 'lucide-react'
import { useEffect, useState } from 'react'
import {
  checkConnections,
  editBankAccount,
  endConnection,
  saveBankingSettings,
  useBankingSettings,
} from '@/core/banking'
import { useCompanyScope } from '@/core/companies'
import { useRecords } from '@/core/records'
import { type BankAccount, bankAccounts } from '@/data/records/bankAccounts'
import { type BankMatchRule, bankMatchRules } from '@/data/records/bankMatchRules'
import { useTranslation } from '@/i18n'
import { Badge, Button, ButtonLink, IconButton, Status, ToggleSwitch } from '@/shared/components'
import { SettingsCard } from '@/shared/components/SettingsCard'
import { currencyUnit, formatSum } from '@/shared/utils/readAmount'
import { AccountDialog } from '../dialogs/AccountDialog'
import { RuleDialog, ruleText } from './RuleDialog'
import { WeightsCard } from './WeightsCard'
import './BankingSettings.css'

/** Bank accounts, and how payments find their documents. */
export default function BankingSettings() {
  const { t, locale } = useTranslation()
  const { scope } = useCompanyScope()
  // Accounts pass through the company scope, the rules below do not. The effect further down
  // depends on this array, so it runs again whenever another array comes out here, not just when
  // an account is added.
  const accounts = scope(useRecords(bankAccounts))
  // Smaller numbers come first: a rule of 10 stands above one of 100, which is what a new rule
  // starts with. Equal numbers keep the order in which the records came. toSorted makes a copy, so
  // the array from the hook is left as it was.
  const rules = useRecords(bankMatchRules).toSorted((one, other) => one.priority - other.priority)
  // The switch below has no state of its own. It shows this value and saves the opposite, so it
  // moves once the stored setting has changed.
  const { isAutoLinkOn } = useBankingSettings()
  // Null means no dialog, 'new' opens an empty one, and a record opens it for editing. The record
  // is the one from the moment of the click and serves mainly for its id: if the account is
  // renamed meanwhile, the dialog is handed the renamed one from the list.
  const [account, setAccount] = useState<BankAccount | 'new' | null>(null)
  // Works like the state of the account above, but is kept apart from it, so closing one dialog
  // does not touch the other.
  const [rule, setRule] = useState<BankMatchRule | 'new' | null>(null)
  // On a new device the accounts arrive after the page. Each connection is asked about once.
  useEffect(() => void checkConnections(accounts), [accounts])
  return (
    <>
      <SettingsCard title={t('banking.account.list', 'Bank accounts')}>
        {accounts.map((each) => {
          // Decides more than the badge. An archived account shows no state of its connection and
          // no way to confirm it again, yet the button that ends the connection stays as long as
          // there are credentials. The archive button sets the opposite status: 'active' for an
          // archived account, 'archived' for any other.
          const isArchived = each.status === 'archived'
          return (
            <div key={each.id} className="settings-row bank-row">
              <span className="grow">
                {each.displayName} {isArchived && <Badge>{t('banking.account.archived', 'Archived')}</Badge>}
                <small className="muted">
                  {[each.iban, `${formatSum(each.openingBalance, locale)} ${currencyUnit(each.currency)}`]
                    .filter(Boolean)
                    .join(' · ')}
                </small>
              </span>
              {each.fintsCredentialId &&
                !isArchived &&
                (each.fintsStatus === 'requires_tan' ? (
                  <ButtonLink size="sm" to={`/accounting/banking?connect=${encodeURIComponent(each.id)}`}>
                    {t('banking.connect.renew', 'Confirm again')}
                  </ButtonLink>
                ) : (
                  <Status level="full" compact={false}>
                    {t('banking.connect.stands', 'Connected')}
                  </Status>
                ))}
              {each.fintsCredentialId && (
                <IconButton
                  icon={Unlink}
                  label={t('banking.connect.end', 'End connection to the bank')}
                  onClick={() => void endConnection(each)}
                />
              )}
              <IconButton
                icon={isArchived ? ArchiveRestore : Archive}
                label={
                  isArchived
                    ? t('banking.account.restore', 'Use again')
                    : t('banking.account.archive', 'Archive account')
                }
                onClick={() => editBankAccount(each.id, { status: isArchived ? 'active' : 'archived' })}
              />
              <IconButton
                icon={Pencil}
                label={t('banking.account.edit', 'Edit bank account')}
                onClick={() => setAccount(each)}
              />
            </div>
          )
        })}
        <div className="settings-row">
          <Button icon={Plus} onClick={() => setAccount('new')}>
            {t('banking.account.add', 'Add bank account')}
          </Button>
        </div>
      </SettingsCard>
      <SettingsCard title={t('banking.settings.matching', 'Matching')}>
        <div className="settings-row">
          <ToggleSwitch
            label={
              <>
                {t('banking.settings.autoLink', 'Link sure matches by themselves')}
                <small className="muted">
                  {t(
                    'banking.settings.autoLinkText',
                    'From 80 of 100 points on. Otherwise you check each one.',
                  )}
                </small>
              </>
            }
            checked={isAutoLinkOn}
            onChange={() => saveBankingSettings({ isAutoLinkOn: !isAutoLinkOn })}
          />
        </div>
      </SettingsCard>
      <WeightsCard />
      <SettingsCard title={t('banking.rules.title', 'Rules')}>
        {rules.map((each) => (
          <div key={each.id} className="settings-row bank-row">
            <span className="grow">
              {each.name} {!each.enabled && <Badge>{t('banking.rules.off', 'Off')}</Badge>}
              <small className="muted">{ruleText(t, each)}</small>
            </span>
            <IconButton
              icon={Pencil}
              label={t('banking.rules.edit', 'Edit rule')}
              onClick={() => setRule(each)}
            />
          </div>
        ))}
        <div className="settings-row">
          <Button icon={Plus} onClick={() => setRule('new')}>
            {t('banking.rules.add', 'Add rule')}
          </Button>
        </div>
      </SettingsCard>
      {account && (
        <AccountDialog
          account={account === 'new' ? undefined : (accounts.find(({ id }) => id === account.id) ?? account)}
          onClose={() => setAccount(null)}
        />
      )}
      {rule && (
        <RuleDialog
          rule={rule === 'new' ? undefined : (rules.find(({ id }) => id === rule.id) ?? rule)}
          onClose={() => setRule(null)}
        />
      )}
    </>
  )
}
