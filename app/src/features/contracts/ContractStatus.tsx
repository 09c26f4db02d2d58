import { contractStatusLabel } from '@/data/contracts'
import { useTranslation } from '@/i18n'
import { Status } from '@/shared/components'
import { levelOfContract } from './contractLevel'

/** How far a contract is. One that was sent waits as a matter of course, as all papers do. */
export function ContractStatus({ status }: { status: string }) {
  const { t } = useTranslation()
  const level = levelOfContract(status)
  return (
    <Status level={level} isQuiet={level === 'half'}>
      {contractStatusLabel(status, t)}
    </Status>
  )
}
