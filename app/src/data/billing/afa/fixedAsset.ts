/*
 * Builds fixed assets and checks them before anyone gets to keep them. The validators answer with
 * a verdict that holds the first broken rule, and `validateFixedAsset` joins those for the asset
 * itself, its opening and its disposal. `createFixedAsset` fills in id, owner and times, has the
 * whole checked, and turns a bad verdict into an `AssetValidationError`.
 */
import { dayNumber } from '@common/wallTime'
import { knownVatRates } from '@/data/companies'
import type { AssetDisposal, FixedAsset } from '@/data/records/fixedAssets'
import { generateId } from '@/shared/utils/generateId'
import { isMissing, isNumber, isRecord, nowIso } from '@/shared/utils/plain'
import type { ExpenseContext, Verdict } from '../expenses/expenseValidation'

/** An asset that can't be kept; the message says what is wrong, in English. */
export class AssetValidationError extends Error {
  /**
   * Without this, the name would be that of the base class, "Error".
   */
  override name = 'AssetValidationError'
  readonly reason: string
  constructor(reason: string) {
    super(reason)
    this.reason = reason
  }
}

export const disposalReasons: readonly AssetDisposal['reason'][] = ['sold', 'scrapped', 'withdrawn_private']
export const longestLife = 50
const firstYear = 1990
const lastYear = 2100

const isDay = (value: unknown) => !Number.isNaN(dayNumber(value))
const isAmount = (value: unknown) => isNumber(value) && value >= 0
/** Answers the first rule that is broken. */
const firstBroken = (...rules: [isBroken: boolean, reason: string][]): Verdict => {
  // The conditions have all been evaluated by now, so each must cope with values of the wrong
  // type. Their order decides which message is shown.
  const broken = rules.find(([isBroken]) => isBroken)
  return broken ? { valid: false, reason: broken[1] } : { valid: true }
}

export function validateAssetOpening(opening: unknown): Verdict {
  if (isMissing(opening)) return { valid: true }
  if (!isRecord(opening)) return { valid: false, reason: 'opening must be an object' }
  const { asOfYear, restbuchwert, accumulatedAfa } = opening
  // `isInteger` refuses text such as "2020"; `Number` is there for the type checker and converts
  // nothing that passes.
  const isYear = Number.isInteger(asOfYear) && Number(asOfYear) >= firstYear && Number(asOfYear) <= lastYear
  return firstBroken(
    [!isYear, `opening.asOfYear must be an integer year ${firstYear}–${lastYear}`],
    [!isAmount(restbuchwert), 'opening.restbuchwert must be a number ≥ 0'],
    [!isAmount(accumulatedAfa), 'opening.accumulatedAfa must be a number ≥ 0'],
  )
}

export function validateAssetDisposal(disposal: unknown): Verdict {
  if (isMissing(disposal)) return { valid: true }
  if (!isRecord(disposal)) return { valid: false, reason: 'disposal must be an object' }
  const { date, reason, proceedsNet, vatRate } = disposal
  // Net proceeds may be left out for other reasons, but a sale needs them. Zero is an amount too,
  // so something sold for nothing passes.
  return firstBroken(
    [!isDay(date), 'disposal.date must be an ISO date'],
    [
      !disposalReasons.includes(reason as AssetDisposal['reason']),
      `disposal.reason must be one of ${disposalReasons.join(', ')}`,
    ],
    [!isMissing(proceedsNet) && !isAmount(proceedsNet), 'disposal.proceedsNet must be a number ≥ 0'],
    [
      !isMissing(vatRate) && !knownVatRates.includes(vatRate as number),
      `disposal.vatRate must be one of ${knownVatRates.join(', ')}`,
    ],
    [reason === 'sold' && isMissing(proceedsNet), 'disposal.proceedsNet is required when reason is "sold"'],
  )
}

/**
 * Fields that are missing pass, so an asset that is still incomplete is valid. What is there has
 * to be right: a life of 0 or 51 years is refused.
 */
export function validateFixedAsset(asset: Partial<FixedAsset>): Verdict {
  const { acquisitionCost, acquisitionDate, usefulLifeYears: life, opening, disposal } = asset
  const own = firstBroken(
    [!isMissing(acquisitionCost) && !isAmount(acquisitionCost), 'acquisitionCost must be a number ≥ 0'],
    [!isMissing(acquisitionDate) && !isDay(acquisitionDate), 'acquisitionDate must be an ISO date'],
    [
      !isMissing(life) && !(isNumber(life) && life >= 1 && life <= longestLife),
      `usefulLifeYears must be from 1 to ${longestLife}`,
    ],
  )
  const verdicts = [own, validateAssetOpening(opening), validateAssetDisposal(disposal)]
  // The asset's own fields come first, then the opening, then the disposal. If none fails, `own`
  // is itself the valid verdict.
  return verdicts.find(({ valid }) => !valid) ?? own
}

/**
 * What a caller may set, besides `source`. An `id`, `uid` or time in the input is ignored, so a
 * new field has to be added here or it gets lost without an error.
 */
const fields = [
  'companyId',
  'linkedGearItemId',
  'name',
  'assetClass',
  'acquisitionCost',
  'acquisitionDate',
  'usefulLifeYears',
  'opening',
  'disposal',
  'notes',
  'gearItem',
] as const satisfies readonly (keyof FixedAsset)[]

export function createFixedAsset(
  input: Partial<FixedAsset>,
  { currentUid }: Pick<ExpenseContext, 'currentUid'>,
): FixedAsset {
  // Read once, so that both times of a new asset are equal.
  const now = nowIso()
  const asset: FixedAsset = {
    id: generateId(),
    uid: currentUid,
    source: input.source ?? 'manual',
    createdAt: now,
    updatedAt: now,
    ...Object.fromEntries(
      fields.flatMap((field) => (input[field] === undefined ? [] : [[field, input[field]]])),
    ),
  }
  // Checks the finished asset rather than the input, so that what is returned is what was checked.
  // Fields given as undefined are left out by then, while null is kept and counts as missing.
  const verdict = validateFixedAsset(asset)
  if (!verdict.valid) throw new AssetValidationError(verdict.reason)
  return asset
}
