import { z } from 'zod'
import { knownOwnName } from '@/core/companies'
import { getRecords } from '@/core/records'
import {
  addSheet,
  fieldsOfSheet,
  getOwnRegion,
  linkedTo,
  newRateOf,
  newSheet,
  withRole,
} from '@/core/time-tracking'
import { type Agreement, customAgreements } from '@/data/records/customAgreements'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { builtInAgreements, defaultRateRules } from '@/data/time-tracking'
import type { Project } from '@/types'
import { ToolError } from '../account/ToolError'
import { defineTool } from '../defineTool'
import { need } from '../records/kinds'
import { describeRecord } from '../records/namedRecord'

const amount = z.number().min(0).max(10_000_000)

/** The agreement that the assistant names by its id or its name. */
function findAgreement(wanted: string): Agreement {
  const known = [...builtInAgreements, ...getRecords(customAgreements)]
  const plain = wanted.trim().toLowerCase()
  const found = known.find(({ id, name }) => id === wanted || name?.toLowerCase() === plain)
  if (found) return found
  const list = known.map(({ id, name }) => `${id} (${name})`).join(', ')
  throw new ToolError('INVALID', `There is no agreement "${wanted}". There are: ${list}.`)
}

export default defineTool({
  title: 'Create a timesheet',
  description:
    'Creates the timesheet of a job of the user, linked to its project. The project is enough; the user notes the hours in Time Tracking, which computes the pay.',
  input: z.strictObject({
    projectId: z.string(),
    role: z.string().max(500).optional(),
    rate: amount.optional(),
    rateType: z.enum(['daily', 'weekly', 'hourly']).optional().describe('daily, unless you say otherwise'),
    currency: z
      .string()
      .regex(/^[a-z]{3}$/i)
      .optional()
      .describe('Three letters, such as EUR'),
    agreement: z
      .string()
      .optional()
      .describe(
        `The collective agreement: ${builtInAgreements.map(({ id, name }) => `${id} (${name})`).join(', ')}. Without it, the usual one of the country of the user`,
      ),
    nightSurcharge: z.boolean().optional(),
    saturdaySurcharge: z.boolean().optional(),
    sundaySurcharge: z.boolean().optional(),
    holidaySurcharge: z.boolean().optional(),
    overtimeSurcharge: z.boolean().optional(),
  }),
  output: z.looseObject({ id: z.string() }),
  writes: true,
  run: ({ projectId, role, rate, rateType, currency, agreement, ...surcharges }, { account, about }) =>
    account.write(() => {
      const project = need('project', projectId) as Project
      const chosen = agreement ? findAgreement(agreement) : undefined
      const region = getOwnRegion()
      const usual = newSheet(region, knownOwnName())
      // An agreement of another country counts with the holidays there.
      const isAbroad = !!chosen?.country && chosen.country !== usual.country
      const begun = isAbroad ? newSheet(chosen.country ?? region, knownOwnName()) : usual
      const governed = { ...begun, ...(chosen && { agreementId: chosen.id }) }
      const linked = { ...governed, ...linkedTo(project, governed) }
      const named = Object.entries(surcharges).filter(([, value]) => value !== undefined)
      const sheet = {
        ...linked,
        ...(role && withRole(role, governed)),
        rate: {
          // A project knows day rates in the user's own currency.
          ...(rateType || currency ? begun.rate : linked.rate),
          ...(rate !== undefined && { amount: rate }),
          ...(rateType && { type: rateType }),
          ...(currency && { currency: currency.toUpperCase() }),
        },
        conditions: { ...begun.conditions, ...Object.fromEntries(named) },
      }
      const added = addSheet(fieldsOfSheet({ ...sheet, rate: newRateOf(sheet) }, defaultRateRules))
      about('timesheet', added.id)
      return { ...describeRecord(timesheetProjects, added), id: added.id }
    }),
})
