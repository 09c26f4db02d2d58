import { awaitsContractor, endOldLinks, takeSharedContracts, takeSignature } from '@/core/contracts'
import { findProject } from '@/core/projects'
import { getRecords, subscribeToRecords } from '@/core/records'
import { getCurrentUid } from '@/data/auth'
import { loadBackendClient } from '@/data/backendClient'
import { isSettled } from '@/data/contracts'
import { notificationCenterService } from '@/data/notifications'
import { notifyContractOffered, notifyContractSigned } from '@/data/notifications/factories'
import { type Contract, type ContractSignature, contracts } from '@/data/records/contracts'
import { sharedProjects } from '@/data/records/sharedProjects'
import { eventBus } from '@/shared/services/eventBus'
import { reportWarn } from '@/shared/services/logger'
import { generateId } from '@/shared/utils/generateId'
import { stableId } from '@/shared/utils/stableId'

const textIdOf = ({ id, formData }: Contract) => stableId(JSON.stringify([id, formData]))
const offerNewsOf = (contract: Contract) => `contract_offered_${textIdOf(contract)}`

function askToSign(contract: Contract, project: string): void {
  const { id, projectId, formData } = contract
  const { company, name } = formData.producer
  void notifyContractOffered(offerNewsOf(contract), {
    projectId,
    projectName: project,
    contractId: id,
    offeredBy: company || name,
  })
}

/** Says what has happened to a contract, to the side that waits for it. */
function tell(uid: string, before: Contract | undefined, after: Contract): void {
  const { id, projectId, formData, contractorUid, signatureContractor, signatureProducer } = after
  const isContractor = contractorUid === uid
  const event = {
    contractId: id,
    projectId,
    projectName: findProject(projectId)?.name || formData.subject.projectName,
    contractorName: signatureContractor?.name || formData.contractor.name,
  }
  if (isContractor && before && !awaitsContractor(after))
    void notificationCenterService.deleteNotification(offerNewsOf(before))
  if (isSettled(after)) {
    if (!before || !isSettled(before))
      void notifyContractSigned({ ...event, fullySigned: true, hasTimesheet: isContractor })
  } else if (isContractor) {
    const isKnown = before && before.status !== 'draft' && textIdOf(before) === textIdOf(after)
    if (awaitsContractor(after) && !isKnown) askToSign(after, event.projectName)
  } else if (signatureContractor && !signatureProducer && !before?.signatureContractor)
    void notifyContractSigned(event)
}

/** Takes over what others sign, and tells of it, wherever the person is in the application. */
export async function followContracts(uid: string): Promise<() => void> {
  const client = await loadBackendClient()
  if (!client) return () => {}
  const takeLinkSignatures = async () => {
    const waiting = getRecords(contracts).filter(awaitsContractor)
    if (!waiting.length) return
    const { data } = await client
      .from('contract_signing_links')
      .select('contract_id, signature')
      .is('ended', null)
      .not('signature', 'is', null)
      .in(
        'contract_id',
        waiting.map(({ id }) => id),
      )
    for (const { contract_id, signature } of (data ?? []) as {
      contract_id: string
      signature: ContractSignature
    }[]) {
      const after = await takeSignature(contract_id, signature)
      if (after) tell(uid, { ...after, signatureContractor: null, status: 'pending_signature' }, after)
    }
  }
  let running = Promise.resolve()
  const look = () => {
    running = running
      .then(async () => {
        if (getCurrentUid() !== uid) return
        for (const { before, after } of await takeSharedContracts()) tell(uid, before, after)
        await takeLinkSignatures()
      })
      .catch((error: unknown) =>
        reportWarn({ message: 'Contracts could not be read', error, source: 'followContracts' }),
      )
  }
  // A channel that opens before the socket knows the session hears nothing.
  await client.realtime.setAuth()
  const channel = client.channel(`contracts:${uid}:${generateId()}`)
  for (const table of ['contracts', 'contract_signing_links'])
    channel.on('postgres_changes', { event: '*', schema: 'public', table }, look)
  channel.subscribe((status) => {
    if (status === 'SUBSCRIBED') look()
  })
  // Rights come and go without a change of any contract.
  const unsubscribe = subscribeToRecords([sharedProjects.key], look)
  const stopEnding = eventBus.subscribe('SYNC.COMPLETED', () => {
    endOldLinks().catch((error: unknown) =>
      reportWarn({ message: 'Old links to sign were not ended', error, source: 'followContracts' }),
    )
  })
  return () => {
    unsubscribe()
    stopEnding()
    void client.removeChannel(channel)
  }
}
