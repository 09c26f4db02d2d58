import { expect, it } from 'vitest'
import french from './guestTexts/fr.json'
import italian from './guestTexts/it.json'

/** Everything that a signer without an account gets to see. */
const sources = Object.values(
  import.meta.glob<string>(
    [
      './ExternalSign*.tsx',
      './LinkChallenge.tsx',
      './contractRefusal.ts',
      './ContractPaper.tsx',
      './ContractChanges.tsx',
      '/src/shared/components/public-document/*.{ts,tsx}',
      '/src/shared/components/SignatureUpload.tsx',
      '/src/shared/components/PasswordField.tsx',
    ],
    { query: '?raw', import: 'default', eager: true },
  ),
).join('\n')

it.each(Object.entries({ french, italian }))(
  'says in %s all that a signer reads',
  (_, texts: Readonly<Record<string, string>>) => {
    const shown = [...sources.matchAll(/\bt\(\s*'([\w.]+)'/g)].map(([, key = '']) => key)
    expect(shown.length).toBeGreaterThan(30)
    expect(shown.filter((key) => !texts[key])).toEqual([])
  },
)
