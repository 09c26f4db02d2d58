import type { ReactNode } from 'react'
import { useIssuer } from '@/core/companies'
import { Notice } from '.'

/** Says to businesses in other countries that a page goes by German rules, and what that means for them. */
export function GermanRulesNotice({ className, children }: { className?: string; children: ReactNode }) {
  const { countryCode } = useIssuer()
  return countryCode === 'DE' ? null : <Notice {...(className && { className })}>{children}</Notice>
}
