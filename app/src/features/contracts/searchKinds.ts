/*
 * Makes contracts searchable. `entriesOf` decides whether a contract takes part, `matchContract`
 * says which of its fields are compared and how much each weighs, and `toResult` turns a hit into
 * the row and the link into its project.
 */
import { Signature } from 'lucide-react'
import { getProjectAccess } from '@/core/collab'
import { isContractShown } from '@/core/contracts'
import { getRecord, getRecords } from '@/core/records'
import { fieldMatcher, searchKind } from '@/core/search'
import { type Contract, contracts } from '@/data/records/contracts'
import { projects } from '@/data/records/projects'
import { sharedProjects } from '@/data/records/sharedProjects'

const matchContract = fieldMatcher(({ formData: { contractor, producer, subject } }: Contract) => [
  { key: 'name', value: contractor.name, weight: 2 },
  { key: 'role', value: subject.position, weight: 1.5 },
  { key: 'project', value: subject.projectName },
  { key: 'client', value: producer.company || producer.name },
])

export const searchKinds = [
  searchKind<Contract>({
    id: 'contract',
    title: (t) => t('contracts.title', 'Contracts'),
    icon: Signature,
    order: 75,
    page: '/project/:projectId',
    records: contracts,
    // `entriesOf` depends on more than the contract itself: on the project's `deletedAt` and on
    // the access to that project.
    readsAlso: () => [getRecords(sharedProjects), getRecords(projects)],
    // A project that isn't found passes the first test, as its `deletedAt` is undefined too;
    // `isContractShown` alone decides then.
    entriesOf: (contract) =>
      !getRecord(projects, contract.projectId)?.deletedAt &&
      isContractShown(contract, getProjectAccess(contract.projectId).canViewAllContracts)
        ? [contract]
        : [],
    match: matchContract,
    // Without a contractor's name the position names the row, and without both it reads "New
    // contract".
    toResult: ({ id, projectId, formData: { contractor, producer, subject, duration } }, { t }) => ({
      id,
      name: contractor.name || subject.position || t('contracts.new', 'New contract'),
      to: `/project/${encodeURIComponent(projectId)}?tab=contracts&contract=${encodeURIComponent(id)}`,
      place: [subject.position, subject.projectName].filter(Boolean).join(', '),
      project: subject.projectName ? { id: projectId, name: subject.projectName } : undefined,
      client: producer.company || producer.name,
      role: subject.position,
      date: duration.startDate,
    }),
  }),
]
