import { signaturesOf } from '@/core/contracts'
import { isContractWith } from '@/data/contracts'
import type { Contract } from '@/data/records/contracts'
import type { Translate } from '@/i18n'
import { crewProviderId } from '@/shared/utils/crewProviderId'
import { formatDateSpan, formatDateTime, timeOf } from '@/shared/utils/dates'
import { nameKey } from '@/shared/utils/shape'
import type { CrewMember, Project } from '@/types'

/** What still counts on somebody who leaves the crew: it doesn't go with them. */
export function tiesOfMember(
  t: Translate,
  { id: projectId, providerPickupAppointments = {} }: Project,
  member: CrewMember,
  contracts: readonly Contract[],
): string[] {
  const { id, name } = member
  const isMember = (other: string | undefined) =>
    !!nameKey(name ?? '') && nameKey(other ?? '') === nameKey(name ?? '')
  const signed = contracts.filter(
    (contract) =>
      contract.projectId === projectId &&
      !contract.deleted &&
      isContractWith(contract.formData, member) &&
      (signaturesOf(contract).length > 0 || contract.status === 'analog_uploaded'),
  )
  const appointments = Object.entries(providerPickupAppointments)
  const isOver = (time: string | undefined) => !!time && timeOf(time) < Date.now()
  const when = (time: string | undefined) => (time ? formatDateTime(time) : t('pickups.open', 'Not agreed'))
  return [
    ...signed.map(({ formData: { duration } }) =>
      t('project.crew.ties.contract', 'The signed contract stays: {days}.', {
        days: formatDateSpan(duration.startDate, duration.endDate),
      }),
    ),
    ...appointments.flatMap(([key, { pickupAt, returnAt, pickupPerson, returnPerson }]) => [
      key === crewProviderId(id) &&
        !isOver(returnAt) &&
        (isOver(pickupAt)
          ? t('project.crew.ties.gearBack', 'Gear of this person goes back: {when}.', {
              when: when(returnAt),
            })
          : t('project.crew.ties.gear', 'Gear of this person is picked up: {when}.', {
              when: when(pickupAt),
            })),
      isMember(pickupPerson?.name) &&
        !isOver(pickupAt) &&
        t('project.crew.ties.pickup', 'Somebody else has to pick up gear: {when}.', { when: when(pickupAt) }),
      isMember(returnPerson?.name) &&
        !isOver(returnAt) &&
        t('project.crew.ties.return', 'Somebody else has to return gear: {when}.', { when: when(returnAt) }),
    ]),
  ].filter((tie) => tie !== false)
}
