import { ChevronLeft } from 'lucide-react'
import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { useCompanyName } from '@/core/companies'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { IconButton, type MenuItem, SeoHead } from '@/shared/components'
import { HeadActions } from '@/shared/components/HeadActions'
import { MoreMenu } from '@/shared/components/MoreMenu'
import { QuoteStatusMark, useQuoteStatusName } from '@/shared/components/sales'
import { useTopLine } from '@/shared/contexts/topLine'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'

interface QuoteHeadProps {
  quote: Quote
  /** The status as the list has it: a quote whose last day is over shows as expired. */
  status: string
  menu: readonly MenuItem[]
  /** Further buttons, and words such as where it is saved. */
  children?: ReactNode
}

const listAddress = '/accounting/quotes'

/** Name, state and actions of a quote. */
export function QuoteHead({ quote, status, menu, children }: QuoteHeadProps) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const isWide = useMediaQuery('(min-width: 1024px)')
  const isPhone = useMediaQuery('(max-width: 767px)')
  const nameOf = useQuoteStatusName()
  const { quoteNumber, customerSnapshot } = quote
  const name = quoteNumber || t('navigation.pages.quote', 'Quote')
  const customer = customerSnapshot?.name ?? ''
  const company = useCompanyName(quote)
  const title = [name, customer].filter(Boolean).join(', ')
  useTopLine({
    title: customer || name,
    subtitle: [name, isPhone && nameOf(status, !!quote.quoteNumber), isPhone && company]
      .filter(Boolean)
      .join(', '),
    parent: listAddress,
  })
  const actions = <HeadActions menu={menu.some(Boolean) && <MoreMenu items={menu} />} />
  return (
    <>
      <SeoHead title={title} />
      {isPhone ? (
        <>
          {actions}
          {children}
        </>
      ) : (
        <header className="head">
          {isWide && (
            <>
              <IconButton
                icon={ChevronLeft}
                label={t('quotes.list.all', 'All quotes')}
                onClick={() => void navigate(listAddress)}
              />
              <h1 className="clip">{title}</h1>
            </>
          )}
          <QuoteStatusMark
            hasNumber={!!quote.quoteNumber}
            isStorno={!!quote.cancelsQuoteId}
            status={status}
            isAlone
          />
          {company && <small className="muted clip">{company}</small>}
          <span className="grow" />
          {children}
          {actions}
        </header>
      )}
    </>
  )
}
