import type { PdfTool } from '@/data/pdf-tools'
import { acceptsFile } from '@/shared/utils/io/acceptsFile'
import { lacksOption } from '../../shell/ToolOptionFields'
import { isAsked, isByHand, orderSteps, type Steps, sourcesOf, stepValues, toolOf } from './steps'

export type StepProblem =
  /** The step's tool isn't in this version. */
  | 'unknown'
  /** The step's results come back to itself. */
  | 'ring'
  /** The step gets files that it doesn't take. */
  | 'kind'
  /** The step gets files that an earlier one has locked. */
  | 'locked'
  /** Something is still to be filled in. */
  | 'options'

const aPdf = { name: 'a.pdf', type: 'application/pdf' }

const givesPdf = ({ gives, group }: PdfTool) => (gives ?? (group === 'fromPdf' ? 'other' : 'pdf')) === 'pdf'

const takesOthers = ({ accept }: PdfTool) =>
  accept.split(',').some((type) => !/^\.pdf$|^application\/pdf$/i.test(type.trim()))

const locks = ({ options }: PdfTool) =>
  Object.values(options).some((option) => option.kind === 'password' && option.isNew && option.isNeeded)

/** What would go wrong, by the ids of the steps; nothing when all can run. */
export function checkSteps(steps: Steps): ReadonlyMap<string, StepProblem> {
  const problems = new Map<string, StepProblem>()
  const ordered = new Set(orderSteps(steps))
  const byId = new Map(steps.nodes.map((node) => [node.id, node]))
  for (const node of steps.nodes) {
    const tool = toolOf(node)
    if (!tool) {
      problems.set(node.id, 'unknown')
      continue
    }
    if (!ordered.has(node)) {
      problems.set(node.id, 'ring')
      continue
    }
    const before = sourcesOf(steps, node.id).flatMap((id) => {
      const source = byId.get(id)
      return (source && toolOf(source)) ?? []
    })
    const fits = (source: PdfTool) => (givesPdf(source) ? acceptsFile(aPdf, tool.accept) : takesOthers(tool))
    if (!before.every(fits)) problems.set(node.id, 'kind')
    else if (before.some(locks)) problems.set(node.id, 'locked')
    else if (!isByHand(tool) && lacksOption(withoutAsked(tool), stepValues(tool, node)))
      problems.set(node.id, 'options')
  }
  return problems
}

const withoutAsked = (tool: PdfTool): PdfTool => ({
  ...tool,
  options: Object.fromEntries(Object.entries(tool.options).filter(([, option]) => !isAsked(option))),
})
