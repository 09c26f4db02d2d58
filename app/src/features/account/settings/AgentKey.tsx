/*
 * Shows one key as a row that folds out to its powers, its calls and the button to revoke it. The
 * calls come from a query that runs while the row is still closed, because the closed row tells
 * how long ago the key was last used. Asking for more calls raises the limit, which is part of the
 * query key and so leads to a new fetch. Revoking is left to the parent through onRevoke.
 */
import { Bot, ChevronDown, ChevronRight } from 'lucide-react'
import { useId, useState } from 'react'
import { useQuery } from '@/core/query'
import { callsAtOnce, fetchAssistantCalls } from '@/data/auth/assistantCalls'
import type { McpKeyRow } from '@/data/auth/mcpKeyService'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { ageText } from '@/shared/components/ageText'
import { useArmedAction } from '@/shared/hooks/ui/useArmedAction'
import { formatDate } from '@/shared/utils/dates'
import { KeyPowers } from '../components/KeyPowers'
import { AgentCalls } from './AgentCalls'
import '../components/AccountCard.css'
import './AgentKey.css'

interface AgentKeyProps {
  /**
   * Its capability picks the wording: 'write' reads as read and write, whatever else comes reads
   * as read only.
   */
  entry: McpKeyRow
  /**
   * Handed to useArmedAction and not called directly from the button.
   */
  onRevoke: () => void
}

/** Several hundred calls are a long list, and the server keeps no more than 90 days. */
const mostShown = 1000

/** A key of an assistant: what it may do, and below that what it did. */
export function AgentKey({ entry, onRevoke }: AgentKeyProps) {
  const { t } = useTranslation()
  const detailsId = useId()
  const [isOpen, setIsOpen] = useState(false)
  // Has two values: the first batch, then mostShown after a press on "Show all". The button needs
  // a limit below mostShown, so it goes away after that press even if the server counts 1200 calls
  // and the list ends at 1000.
  const [limit, setLimit] = useState(callsAtOnce)
  // While armed, the button turns to the danger look and asks "Revoke now?". Leaving it with the
  // focus disarms it, so a later press does not meet a forgotten question.
  const revoke = useArmedAction(onRevoke)
  const { id, label, token_prefix, capability, expires_at } = entry
  const { data } = useQuery({
    queryKey: ['agent-calls', id, limit],
    queryFn: () => fetchAssistantCalls(id, limit),
  })
  // Without data the list is empty and the count zero, so 0 > 0 keeps "Show all" hidden. The first
  // call is taken as the latest one for the age in the row.
  const { calls = [], count = 0 } = data ?? {}
  const date = formatDate(expires_at)
  const Chevron = isOpen ? ChevronDown : ChevronRight
  return (
    <li className="agent-key">
      <button
        type="button"
        className="account-row"
        aria-expanded={isOpen}
        aria-controls={detailsId}
        onClick={() => setIsOpen(!isOpen)}
      >
        <Bot aria-hidden="true" />
        <span className="text">
          <b>{label || `${token_prefix}…`}</b>
          <small>
            {capability === 'write'
              ? t('account.agents.write', 'Reads and writes, until {date}', { date })
              : t('account.agents.read', 'Read only, until {date}', { date })}
          </small>
        </span>
        <small className="last">{ageText(t, calls[0]?.at) || t('account.agents.unused', 'never used')}</small>
        <Chevron aria-hidden="true" />
      </button>
      {isOpen && (
        <div id={detailsId} className="details">
          <KeyPowers capability={capability} />
          <AgentCalls calls={calls} />
          <footer>
            {count > calls.length && limit < mostShown && (
              <Button variant="quiet" onClick={() => setLimit(mostShown)}>
                {t('account.agents.showAll', 'Show all {count}', { count: String(count) })}
              </Button>
            )}
            <Button
              variant={revoke.isArmed ? 'danger' : undefined}
              className="revoke"
              onClick={revoke.press}
              onBlur={revoke.disarm}
            >
              {revoke.isArmed
                ? t('account.agents.revokeSure', 'Revoke now?')
                : t('account.agents.revokeKey', 'Revoke key')}
            </Button>
          </footer>
        </div>
      )}
    </li>
  )
}
