import { groupBy } from '@common/groupBy'
import { answerProblem, pricesOf } from '@common/sales/publicQuote'
import { companionsOf, optionsToAdd, type QuoteLine } from '@common/sales/quotes'
import { type Translate, useTranslation } from '@/i18n'
import { Button, Checkbox } from '@/shared/components'
import { Fold } from '@/shared/components/Fold'
import { LineName, Price, plainAmount } from './QuoteParts'
import type { StageProps } from './stageProps'

const whatIsMissing = (problem: string | null, t: Translate) => {
  if (problem === 'undecided') return t('quotes.public.chooseFirst', 'Choose one of each group.')
  if (problem === 'terms') return t('quotes.public.termsFirst', 'The terms have to be accepted.')
  return undefined
}

/** One of each group of alternatives, any of the options, and the terms. */
export function ChoiceStage({ opened: { quote }, answer, onChange, onNext }: StageProps) {
  const { t } = useTranslation()
  const { terms, consumer, lineItems } = quote
  const prices = pricesOf(quote, answer)
  const options = optionsToAdd(lineItems)
  const groups = [
    ...groupBy(
      lineItems.filter(({ kind }) => kind === 'alternative'),
      ({ alternativeGroupId = '' }) => alternativeGroupId,
    ),
  ]
  const chosen = answer.options ?? []
  const missing = whatIsMissing(answerProblem(quote, { ...answer, signerName: 'x' }), t)
  const amountOf = (id: string) => plainAmount(prices.amountOf.get(id) ?? 0, quote)
  const nameOf = (line: QuoteLine) => (
    <LineName line={line}>
      {companionsOf(lineItems, line).map(({ id, description = '' }) => (
        <small key={id}>
          + {description.split('\n')[0]}: {amountOf(id)}
        </small>
      ))}
    </LineName>
  )
  return (
    <>
      <h1>
        {groups.length || options.length
          ? t('quotes.public.choose', 'What is it to be?')
          : t('quotes.public.beforeOrder', 'Before the order')}
      </h1>
      {groups.map(([group, lines], index) => {
        const title =
          groups.length > 1
            ? t('quotes.public.oneOfGroup', 'Choice {number}: please pick one', { number: index + 1 })
            : t('quotes.public.oneOf', 'Please pick one')
        return (
          <fieldset key={group} className="choices">
            <legend>{title}</legend>
            {lines.map((line) => (
              <label key={line.id}>
                <input
                  type="radio"
                  name={`choice-${group}`}
                  checked={answer.alternatives?.[group] === line.id}
                  onChange={() =>
                    onChange({ ...answer, alternatives: { ...answer.alternatives, [group]: line.id } })
                  }
                />
                {nameOf(line)}
                <b>{amountOf(line.id)}</b>
              </label>
            ))}
          </fieldset>
        )
      })}
      {options.length > 0 && (
        <fieldset className="choices">
          <legend>{t('quotes.public.optional', 'If you like')}</legend>
          {options.map((line) => (
            <Checkbox
              key={line.id}
              checked={chosen.includes(line.id)}
              onChange={(isChosen) =>
                onChange({
                  ...answer,
                  options: isChosen ? [...chosen, line.id] : chosen.filter((id) => id !== line.id),
                })
              }
            >
              {nameOf(line)}
              <b>+{amountOf(line.id)}</b>
            </Checkbox>
          ))}
        </fieldset>
      )}
      {consumer?.withdrawalNotice && (
        <Fold title={t('quotes.public.withdrawal', 'Right of withdrawal')}>
          <p className="legal-text">{consumer.withdrawalNotice}</p>
          {consumer.withdrawalForm && <p className="legal-text">{consumer.withdrawalForm}</p>}
        </Fold>
      )}
      {terms && (
        <section className="terms">
          <h2>{t('quotes.public.terms', 'Terms and conditions')}</h2>
          {terms.url && /^https?:/.test(terms.url) && (
            <a href={terms.url} target="_blank" rel="noreferrer">
              {t('quotes.public.openTerms', 'Open in whole')}
            </a>
          )}
          {/* biome-ignore lint/a11y/noNoninteractiveTabindex: whoever has no mouse scrolls it with the keys */}
          <p className="legal-text" tabIndex={0}>
            {terms.text}
          </p>
          <Checkbox
            checked={answer.termsHash === terms.hash}
            onChange={(isAccepted) => onChange({ ...answer, termsHash: isAccepted ? terms.hash : null })}
          >
            {t('quotes.public.acceptTerms', 'I have read the terms and conditions and agree to them.')}
          </Checkbox>
        </section>
      )}
      <div className="dock">
        <Price quote={quote} sums={prices} />
        {missing && <p className="muted">{missing}</p>}
        <Button variant="primary" disabledReason={missing} onClick={onNext}>
          {t('quotes.public.next', 'Next')}
        </Button>
      </div>
    </>
  )
}
