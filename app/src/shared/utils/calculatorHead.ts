import { getAppOrigin } from './getAppOrigin'

interface CalculatorText {
  /** The English name, as search engines list it. */
  name: string
  /** The calculator's address, such as "/tools/power-calculator". */
  path: string
  description: string
  keywords?: string
}

/** What search engines read of a calculator, which people find without knowing the application. */
export function calculatorHead({ name, path, description, keywords }: CalculatorText) {
  const origin = getAppOrigin()
  const schema = { '@context': 'https://schema.org' }
  const crumb = (position: number, label: string, item?: string) => ({
    '@type': 'ListItem',
    position,
    name: label,
    ...(item && { item }),
  })
  return {
    description,
    keywords,
    allowAi: true,
    jsonLd: [
      {
        ...schema,
        '@type': 'BreadcrumbList',
        itemListElement: [
          crumb(1, 'Home', `${origin}/`),
          crumb(2, 'Tools', `${origin}/tools`),
          crumb(3, name),
        ],
      },
      {
        ...schema,
        '@type': 'SoftwareApplication',
        name,
        applicationCategory: 'UtilitiesApplication',
        operatingSystem: 'Web',
        url: `${origin}${path}`,
        description,
        offers: { '@type': 'Offer', price: '0', priceCurrency: 'EUR' },
        isPartOf: { '@type': 'WebApplication', name: 'Kelvora', url: `${origin}/` },
      },
    ],
  }
}
