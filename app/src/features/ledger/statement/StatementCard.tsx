/*
 * Draws the annual statement from figures that are already worked out: the Bilanz with its two
 * sides, the GuV, the tax result after a change to the Bilanz, and the list of balances. The
 * accounts in all three parts are drawn by accountRow, so they look alike, report their number
 * through onOpen and are marked when openAccount names them. Apart from the sign of expenses and
 * the sum for the tax profit, nothing is calculated here. The headings are German in each language
 * because they are written out, not translated.
 */
import { roundMoney } from '@common/money'
import { ChevronRight } from 'lucide-react'
import { Fragment, type ReactNode } from 'react'
import type { Bilanz, GuV, SuSa, TransitionPart } from '@/data/accounting/ledger'
import { transitionText } from '@/data/accounting/ledger'
import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import { formatSum } from '@/shared/utils/readAmount'
import './StatementCard.css'

interface StatementCardProps {
  bilanz: Bilanz
  guv: GuV
  susa: SuSa
  /** What the year has to tax of the change to the Bilanz. It is in no account. */
  transitionPart: TransitionPart | null
  /** Whose entries are open. */
  openAccount: string | undefined
  /**
   * Gets the account number. The card keeps no state of its own for it and waits for openAccount
   * to change.
   */
  onOpen: (account: string) => void
}

/** Bilanz, GuV and the balances of all accounts; each figure opens what it is made of. */
export function StatementCard({
  bilanz,
  guv,
  susa,
  transitionPart,
  openAccount,
  onOpen,
}: StatementCardProps) {
  const { locale } = useTranslation()
  const money = (amount: number) => formatSum(amount, locale)
  // The number is key, label and the value that is handed to onOpen in one, so it has to be unique
  // within a list and can't be empty. The callers only supply what stands between the number and
  // the arrow.
  const accountRow = (number: string, children: ReactNode) => (
    <li key={number}>
      <button
        type="button"
        className={classNames('account', number === openAccount && 'is-open')}
        aria-current={number === openAccount || undefined}
        onClick={() => onOpen(number)}
      >
        <i>{number}</i>
        {children}
        <ChevronRight />
      </button>
    </li>
  )
  // A result of exactly 0 is still called Jahresüberschuss. The title follows the GuV, while the
  // line within the Passiva takes its figure from the Bilanz, so both have to carry the same
  // result.
  const resultTitle = guv.jahresueberschuss < 0 ? 'Jahresfehlbetrag' : 'Jahresüberschuss'
  // Rows without a number are left out because there is no account to open. Their amounts aren't
  // lost: the group shows its own amount and the side its own total, and neither is added up from
  // the visible rows. The result under group A of the Passiva is a part of that group ("darin"),
  // so it must not be counted a second time.
  const side = (title: string, groups: Bilanz['aktiva'], total: number) => (
    <section className="side">
      <h2 className="caps">{title}</h2>
      {groups.map(({ letter, label, side: at, amount, rows }) => (
        <Fragment key={letter}>
          <details>
            <summary>
              <i>{letter}</i>
              <span className="grow clip">{label}</span>
              <span>{money(amount)}</span>
            </summary>
            <ul>
              {rows
                .filter(({ number }) => number)
                .map(({ number, name, amount: part }) =>
                  accountRow(
                    number,
                    <>
                      <span className="grow clip">{name}</span>
                      <span>{money(part)}</span>
                    </>,
                  ),
                )}
            </ul>
          </details>
          {at === 'passiv' && letter === 'A' && (
            <p className="within muted">
              <span className="grow clip">darin {resultTitle}</span>
              <span>{money(bilanz.jahresueberschuss)}</span>
            </p>
          )}
        </Fragment>
      ))}
      <p className="sum">
        <span className="grow">Summe {title}</span>
        <b>{money(total)}</b>
      </p>
    </section>
  )
  // The tax profit exists only with a transition part: a result of 1000 and a part of 200 give
  // 1200, rounded because adding decimal fractions can leave tiny remainders. In the list of
  // balances an account shows the side that isn't 0, with S or H behind it; if both are 0, it
  // shows 0 and no letter. The foot has no Saldo, but an empty cell keeps the columns in line.
  return (
    <div className="ui-card ledger-statement">
      <div className="sides">
        {side('Aktiva', bilanz.aktiva, bilanz.aktivaTotal)}
        {side('Passiva', bilanz.passiva, bilanz.passivaTotal)}
      </div>
      <h2>Gewinn- und Verlustrechnung</h2>
      {guv.lines.map(({ key, label, kind, amount, rows }) => {
        // Amounts come without regard to their effect on the profit, so whatever isn't income is
        // turned round: expenses of 40 show as -40. The line and its accounts use the same sign,
        // and an expense account at -5 shows as 5, as it raises the result.
        const sign = kind === 'ertrag' ? 1 : -1
        return (
          <section key={key} className="line-of-guv">
            <h3>
              <span className="grow">{label}</span>
              <span>{money(sign * amount)}</span>
            </h3>
            <ul>
              {rows.map((row) =>
                accountRow(
                  row.number,
                  <>
                    <span className="grow clip">{row.name}</span>
                    <span>{money(sign * row.amount)}</span>
                  </>,
                ),
              )}
            </ul>
          </section>
        )
      })}
      <p className="result">
        <span className="grow">{resultTitle}</span>
        <b>{money(guv.jahresueberschuss)}</b>
      </p>
      {transitionPart && (
        <>
          <p className="result">
            <span className="grow">{transitionText(transitionPart)}</span>
            <span>{money(transitionPart.amount)}</span>
          </p>
          <p className="result">
            <span className="grow">Steuerlicher Gewinn</span>
            <b>{money(roundMoney(guv.jahresueberschuss + transitionPart.amount))}</b>
          </p>
        </>
      )}
      <details className="susa">
        <summary>
          <h2>Summen- und Saldenliste</h2>
        </summary>
        <p className="heads caps">
          <span>Soll</span>
          <span>Haben</span>
          <span>Saldo</span>
        </p>
        <ul>
          {susa.rows.map(({ number, name, soll, haben, sollSaldo, habenSaldo }) =>
            accountRow(
              number,
              <>
                <span className="grow clip">{name}</span>
                <span className="figure">{money(soll)}</span>
                <span className="figure">{money(haben)}</span>
                <span className="figure">
                  {money(sollSaldo || habenSaldo)} {sollSaldo ? 'S' : habenSaldo ? 'H' : ''}
                </span>
              </>,
            ),
          )}
        </ul>
        <p className="sum">
          <span className="grow">Summe</span>
          <b className="figure">{money(susa.totals.soll)}</b>
          <b className="figure">{money(susa.totals.haben)}</b>
          <span className="figure" />
        </p>
      </details>
    </div>
  )
}
