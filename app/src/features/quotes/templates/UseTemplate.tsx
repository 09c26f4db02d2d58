import { LayoutTemplate } from 'lucide-react'
import { useState } from 'react'
import { useIssuer } from '@/core/companies'
import { contentsFor } from '@/data/quotes'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'
import type { QuoteModel } from '../editor/useQuoteModel'
import { useQuoteTemplates } from './TemplatesCard'
import '@/shared/components/sales/CreateFromSourceModal.css'

/** Fills an empty draft with what a template says. */
export function UseTemplate({ model }: { model: QuoteModel }) {
  const { t } = useTranslation()
  const templates = useQuoteTemplates(model.quote)
  const issuer = useIssuer(model.quote)
  const [isOpen, setIsOpen] = useState(false)
  if (!templates.length) return null
  const label = t('quotes.templates.use', 'Use template')
  return (
    <section>
      <Button icon={LayoutTemplate} onClick={() => setIsOpen(true)}>
        {label}
      </Button>
      <Dialog
        isOpen={isOpen}
        title={label}
        onClose={() => setIsOpen(false)}
        actions={<Button onClick={() => setIsOpen(false)}>{t('ui.cancel', 'Cancel')}</Button>}
      >
        <ul className="create-from">
          {templates.map(({ id, name, contents }) => (
            <li key={id}>
              <button
                type="button"
                onClick={() => {
                  setIsOpen(false)
                  model.change((quote) => contentsFor(quote, contents, issuer))
                }}
              >
                <b className="grow clip">{name}</b>
              </button>
            </li>
          ))}
        </ul>
      </Dialog>
    </section>
  )
}
