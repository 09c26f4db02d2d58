/*
 * Lists what a key lets an assistant do, as rows of an icon, a title and a text, chosen by the
 * capability of the key. It has no state and makes no requests, so the same capability gives the
 * same rows wherever it is used.
 */
import { Ban, Eye, Pencil } from 'lucide-react'
import type { McpCapability } from '@/data/auth/mcpKeyService'
import { useTranslation } from '@/i18n'
import './KeyPowers.css'

/** What an assistant with a key sees, changes and never does: in the same words before and after it is made. */
export function KeyPowers({ capability }: { capability: McpCapability }) {
  const { t } = useTranslation()
  const sees = {
    icon: Eye,
    title: t('account.agents.sees', 'Sees'),
    text: t(
      'account.agents.seesText',
      'Projects, budgets, gear, calendar, contacts, quotes, invoices, expenses, bank',
    ),
  }
  const changes = {
    icon: Pencil,
    title: t('account.agents.changes', 'Changes'),
    text: t(
      'account.agents.changesText',
      'Projects, gear, sub-rentals, call sheets, timesheets, quote drafts, gear requests, your public gear list',
    ),
  }
  // The limit depends on the capability: a key that writes gets a list of what stays out of reach,
  // any other is told that it changes nothing at all.
  const never = {
    icon: Ban,
    title: t('account.agents.never', 'Never'),
    text:
      capability === 'write'
        ? t('account.agents.neverText', 'Finalizes, sends or pays invoices, signs, deletes for good')
        : t('account.agents.neverWrites', 'Changes anything'),
  }
  // 'write' gives three rows. Any other capability gives two, as a "Changes" row would contradict
  // the text of "Never".
  const powers = capability === 'write' ? [sees, changes, never] : [sees, never]
  // The translated title is the React key of a row, so the titles have to differ from each other
  // in every language.
  return (
    <dl className="key-powers">
      {powers.map(({ icon: Icon, title, text }) => (
        <div key={title}>
          <dt>
            <Icon aria-hidden="true" />
            {title}
          </dt>
          <dd>{text}</dd>
        </div>
      ))}
    </dl>
  )
}
