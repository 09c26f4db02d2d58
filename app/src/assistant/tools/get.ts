import { z } from 'zod'
import { loadGearTitle } from '@/core/devices/gearTitle'
import type { Project } from '@/types'
import { defineTool } from '../defineTool'
import { describeProject } from '../records/describeProject'
import { describeGearRequest } from '../records/gearRequest'
import { companyNameOf, kindNames, kinds, need } from '../records/kinds'
import { loggedDays } from '../records/loggedDays'
import { describeRecord } from '../records/namedRecord'

export default defineTool({
  title: 'Read one record',
  description:
    'Everything about one record. Of a project: its crew with roles, gear list, days, requirements, call sheets and budget. Of a timesheet, what its days come to without VAT (`logged`). Of an invoice also whether it is a credit note (`isCreditNote`), and for which one (`creditsInvoiceId`), and what is still `open`.',
  input: z.strictObject({ kind: z.enum([...kindNames, 'gearRequest']), id: z.string() }),
  output: z.looseObject({ id: z.string() }),
  run: ({ kind, id }, { account, about }) =>
    account.read(async () => {
      if (kind === 'gearRequest') {
        about(kind, id)
        return describeGearRequest(id)
      }
      const record = need(kind, id)
      about(kind, id)
      const company = companyNameOf(kind, record)
      // Own gear may be called like its device.
      const titleOf = await loadGearTitle()
      const words =
        kind === 'project' ? describeProject(record as Project) : describeRecord(kinds[kind].records, record)
      const facts = kinds[kind].facts?.(record)
      return {
        ...(kind === 'ownedGear' && { name: titleOf(record) }),
        ...words,
        id,
        ...(facts?.status && { status: facts.status }),
        ...(facts?.open && { open: facts.open }),
        ...(company && { company }),
        ...(kind === 'timesheet' && { logged: loggedDays(record) }),
      }
    }),
})
