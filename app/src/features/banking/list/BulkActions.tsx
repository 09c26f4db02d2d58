import { EyeOff, Link2, RefreshCw, Trash2 } from 'lucide-react'
import { use } from 'react'
import { deleteLines, isFeeReceipt, linkPayments, matchLines, setLineStatus } from '@/core/banking'
import { getRecord, offerUndo } from '@/core/records'
import { linkOfMatch, restOf } from '@/data/banking'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { RowsContext } from './columns'

interface BulkActionsProps {
  selected: readonly BankTransaction[]
  onDone: () => void
}

/** What can be done with several payments at once. */
export function BulkActions({ selected, onDone }: BulkActionsProps) {
  const { t, tPlural } = useTranslation()
  const { matchesOf, linksOf } = use(RowsContext)
  const suggested = selected.filter(({ status }) => status === 'suggested')
  const open = selected.filter((line) => line.status !== 'ignored' && !linksOf(line).length)
  const linkAll = () => {
    // Two payments may want the same document: the surer one gets it.
    const taken = new Set<string>()
    const pairs = suggested
      .flatMap((line) => {
        const all = matchesOf(line)
        const [match] = all
        return match && !match.lacksRate ? [{ line, match, all }] : []
      })
      .sort((one, other) => other.match.matchScore - one.match.matchScore)
      .filter(({ match: { kind, id } }) => !taken.has(`${kind} ${id}`) && taken.add(`${kind} ${id}`))
    const message = tPlural('banking.bulk.linked', pairs.length, {
      one: '{count} payment linked',
      other: '{count} payments linked',
    })
    const links = pairs.map(({ line, match, all }) => {
      const invoice = match.kind === 'invoice' ? getRecord(invoices, match.id) : undefined
      return linkOfMatch(match, { line, rest: restOf(line, linksOf(line)), invoice }, all).link
    })
    offerUndo(message, linkPayments(links, message))
    onDone()
  }
  const ignore = () => {
    const message = tPlural('banking.bulk.ignored', open.length, {
      one: '{count} payment ignored',
      other: '{count} payments ignored',
    })
    offerUndo(message, setLineStatus(open, 'ignored', message))
    onDone()
  }
  const removable = open.filter((line) => !isFeeReceipt(line))
  const remove = () => {
    const message = tPlural('banking.bulk.deleted', removable.length, {
      one: '{count} bank line deleted',
      other: '{count} bank lines deleted',
    })
    offerUndo(message, deleteLines(removable, message))
    onDone()
  }
  const search = async () => {
    const message = t('banking.bulk.searched', 'Looked for documents again')
    offerUndo(message, await matchLines(open, message))
    onDone()
  }
  const blocked = open.length ? undefined : t('banking.deleteBlocked', 'Unlink it or bring it back first.')
  return (
    <>
      {suggested.length > 0 && (
        <Button icon={Link2} variant="primary" onClick={linkAll}>
          {t('banking.bulk.accept', 'Link suggestions')}
        </Button>
      )}
      <Button icon={RefreshCw} disabledReason={blocked} onClick={() => void search()}>
        {t('banking.bulk.search', 'Find documents')}
      </Button>
      <Button icon={EyeOff} disabledReason={blocked} onClick={ignore}>
        {t('banking.ignore', 'Ignore')}
      </Button>
      <Button
        icon={Trash2}
        variant="danger"
        disabledReason={
          blocked ??
          (removable.length
            ? undefined
            : t('banking.isReceipt', 'It is the receipt of a bank fee. Delete that expense first.'))
        }
        onClick={remove}
      >
        {t('banking.delete', 'Delete')}
      </Button>
    </>
  )
}
