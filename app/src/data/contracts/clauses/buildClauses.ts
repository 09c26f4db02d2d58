/*
 * Turns the form of a contract and the phrases of one language into the clauses of the paper, in
 * their order. Day lists, rates, notice steps and legal lines are worked out first and then set
 * into the phrases as runs of text. The fee has a builder of its own, since its wording depends on
 * the kind of pay and on the tariff. A value that nobody has filled in becomes a marked run, so an
 * unfinished contract can still be shown.
 */
import type { ContractFormData, ContractLanguage, NoticeFeeTier } from '@/data/records/contracts'
import { noticeStepsOf } from '../cancellation'
import { computeContractTotals, contractCurrency, paidDays } from '../contractRules'
import { resolveContractTariff } from '../contractTariffExtensions'
import { followsTariff } from '../contractTimesheet'
import {
  bold,
  type Clause,
  type ClauseText,
  day,
  dayRates,
  halfDayHours,
  isGerman,
  missing,
  missingFee,
  money,
  number,
  orMissing,
  plain,
  scheduleLines,
} from './clause'
import type { ClausePhrases } from './clausePhrases'

/**
 * Gives one paragraph with amount and total, and for a day rate a second one on overtime if an
 * agreement or own surcharges exist. In English, a day rate of 500 in EUR starts with a bold "EUR
 * 500.00", followed by the standard day (10 hours unless stated) and the total.
 */
function feeOf(
  formData: ContractFormData,
  tariffId: string,
  language: ContractLanguage,
  words: ClausePhrases,
): ClauseText[] {
  const { compensation, duration } = formData
  const isLumpSum = compensation.compensationType === 'lumpSum'
  // An absent amount becomes 0, and 0 counts as not agreed: the line to fill in takes its place,
  // while the total is still written.
  const amount = (isLumpSum ? compensation.lumpSumTotal : compensation.dayRate) ?? 0
  // Each surcharge falls back by itself: with only hour11 set to 30, the sentence gets 30, 50 and
  // 100. A surcharge of 0 is kept.
  const { hour11, hour12, hour13Plus } = compensation.overtimeSurcharges ?? {}
  const total = computeContractTotals(formData).totalGage
  const currency = contractCurrency(formData)
  // The empty object leaves the agreement undefined when the contract does not follow its tariff.
  // Where both an agreement and own surcharges exist, only the agreement is named.
  const { agreement } = followsTariff({ tariffId, formData }) ? resolveContractTariff(tariffId) : {}
  return [
    [
      plain(isLumpSum ? words.lumpSum(compensation.lumpSumKind === 'daily') : words.dayRate),
      amount
        ? bold(`${currency} ${money(amount, language)} ${words.net}`)
        : missingFee(words.missing.fee, formData),
      plain(isLumpSum ? '. ' : words.standardDay(compensation.standardDailyHours ?? 10)),
      plain(words.total(`${currency} ${money(total, language)} ${words.net}`)),
      ...(duration.travelDays?.length && !isLumpSum ? [plain(` ${words.travelOnTop}`)] : []),
    ],
    // Surcharges of a lump sum are left out: their bands begin at other hours, and some count by the week.
    ...(isLumpSum || !(agreement || compensation.overtimeSurcharges)
      ? []
      : [
          [
            plain(
              agreement
                ? words.agreement(agreement.name)
                : words.overtime(hour11 ?? 25, hour12 ?? 50, hour13Plus ?? 100),
            ),
          ],
        ]),
  ]
}

/**
 * Words one step of notice: 0 to 3 days gives "0–3", and 3 to 3 gives just "3".
 */
function noticeOf({ minDays, maxDays }: NoticeFeeTier, { notice }: ClausePhrases): string {
  // Has to come first: an open step from day 4 would otherwise read "4–undefined". The loose
  // comparison catches null as well as undefined.
  if (maxDays == null) return notice.open(minDays)
  // Only a step from 1 to 1 takes the singular; one from 0 to 1 goes on and reads "0–1".
  if (maxDays === 1 && minDays === 1) return notice.one
  return notice.many(minDays === maxDays ? String(minDays) : `${minDays}–${maxDays}`)
}

/** The clauses of a contract in their order. Missing values show as what has to be written there. */
export function buildClauses(
  formData: ContractFormData,
  tariffId: string,
  language: ContractLanguage,
  words: ClausePhrases,
): Clause[] {
  const { subject, duration, compensation, equipmentRental, optionalClauses } = formData
  // One line for each kind of day, journeys included. With no days at all the list is empty, and
  // the duration clause shows a marker instead.
  const lines = scheduleLines(formData, words.days, words.colon)
  // Used only in the travel clause of a day rate; without a rate both values are blanks to write
  // on.
  const rates = dayRates(formData, language, words.net)
  const isLumpSum = compensation.compensationType === 'lumpSum'
  const [subjectStart, subjectMiddle, subjectEnd] = words.subject
  const dateOr = (date: string, label: string) => (date ? plain(day(date, language)) : missing(label))
  // Steps that end before they begin are already dropped, so this can be empty even if the form
  // has steps. The cancellation clause then goes, heading included.
  const notice = noticeStepsOf(formData).map(
    (step) => `${noticeOf(step, words)}${words.colon}${number(step.feePercent, language)} %`,
  )
  // Law and place of jurisdiction are left out when empty; the final sentence stays, so the last
  // clause always has a paragraph.
  const law = [
    formData.governingLaw && words.governingLaw(formData.governingLaw),
    formData.jurisdiction && words.jurisdiction(formData.jurisdiction),
    words.final,
  ]
  // Optional clauses are spread from an empty list, so they leave no gap: equipment needs its
  // switch, cancellation at least one valid step. Confidentiality runs 24 months unless the form
  // says otherwise, and a stated 0 is kept.
  return [
    {
      title: words.titles.subject,
      text: [
        [
          plain(subjectStart),
          orMissing(subject.projectName, words.missing.production),
          plain(subjectMiddle),
          orMissing(subject.position, words.missing.position),
          plain(subjectEnd),
          ...(subject.isFreelancer ? [plain(` ${words.freelancer}`)] : []),
        ],
      ],
    },
    {
      title: words.titles.duration,
      text: [
        [
          plain(words.duration[0]),
          dateOr(duration.startDate, words.missing.startDate),
          plain(words.duration[1]),
          dateOr(duration.endDate, words.missing.endDate),
          plain(words.duration[2]),
        ],
        [plain(words.scope(paidDays(formData)))],
        [lines.length ? plain(lines.join('\n')) : missing(words.missing.noDays)],
      ],
    },
    { title: words.titles.fee, text: feeOf(formData, tariffId, language, words) },
    ...(equipmentRental?.enabled
      ? [
          {
            title: words.titles.equipment,
            text: [
              [
                plain(
                  words.equipment(equipmentRental.description ? ` (${equipmentRental.description})` : ''),
                ),
                equipmentRental.flatRate
                  ? plain(
                      `${contractCurrency(formData)} ${money(equipmentRental.flatRate, language)} ${words.net}`,
                    )
                  : missingFee(words.missing.fee, formData),
                plain(`.${equipmentRental.includesInsurance ? ` ${words.insurance}` : ''}`),
              ],
            ],
          },
        ]
      : []),
    {
      title: words.titles.travel,
      text: [
        [
          plain(
            isLumpSum
              ? words.travelIncluded
              : [
                  ...words.travel(halfDayHours(formData), rates.full, rates.half),
                  ...(isGerman(tariffId) ? [words.germanAgreement] : []),
                ].join('\n'),
          ),
        ],
        [plain(words.expenses)],
      ],
    },
    { title: words.titles.payment, text: [[plain(words.payment)]] },
    ...(notice.length
      ? [
          {
            title: words.titles.cancellation,
            text: [[plain(words.cancellation)], [plain(notice.join('\n'))]],
          },
        ]
      : []),
    { title: words.titles.rights, text: [[plain(words.rights)]] },
    {
      title: words.titles.confidentiality,
      text: [
        ...words.confidentiality(optionalClauses?.ndaDurationMonths ?? 24).map((text) => [plain(text)]),
        ...(optionalClauses?.protectedClients?.length
          ? [[plain(words.protectedClients(optionalClauses.protectedClients.join(', ')))]]
          : []),
      ],
    },
    { title: words.titles.final, text: [[plain(law.filter(Boolean).join(' '))]] },
  ]
}
