import { describe, expect, it } from 'vitest'
import {
  buildDidYouMeanCorpus,
  colognePhonetic,
  correctQuery,
  countWords,
  createMultiTermMatcher,
  damerauLevenshtein,
  getDidYouMeanSuggestions,
  getDidYouMeanWord,
  highlightMatches,
  holdsTerm,
  isPhoneticMatch,
  MATCH_TIER,
  matchAllTerms,
  matchTermTier,
  normalizeSearchText,
  parseQueryModifier,
  phoneticFirstLetter,
  rankMatches,
  SYNONYM_SETS,
  scoreField,
  scoreFieldMatch,
  searchField,
  searchTexts,
  similarityScore,
  substringPositionScore,
  tokenizeSearchQuery,
} from '.'

describe('words', () => {
  it.each([
    ['Sony_FX-3/Body', 'sony fx 3 body'],
    ['GoldMount', 'gold mount'],
    ['Kamera (DoP), DoPchoice', 'kamera (dop), do pchoice'],
    [' München Straße ', 'munchen straße'],
    [42, ''],
    [null, ''],
  ])('normalises %j to %j', (value, text) => expect(normalizeSearchText(value)).toBe(text))

  it.each([
    ['arri "alexa mini" lf', ['arri', 'alexa mini', 'lf']],
    ['12" monitor', ['12"', 'monitor']],
    ['a "" b', ['a', '""', 'b']],
    ['  ', []],
  ])('cuts %j into %j', (query, tokens) => expect(tokenizeSearchQuery(query)).toEqual(tokens))
})

describe('likeness', () => {
  it('counts the letters that differ, up to a bound', () => {
    expect(damerauLevenshtein('', 'abc', 1)).toBe(3)
    expect(damerauLevenshtein('ab', 'ba')).toBe(1)
    expect(damerauLevenshtein('kitten', 'sitting')).toBe(3)
    expect(damerauLevenshtein('kitten', 'sitting', 1)).toBe(2)
    expect(damerauLevenshtein('s', 'd', 9, { keyboardAware: true })).toBe(1)
    expect(damerauLevenshtein('s', 'p', 9, { keyboardAware: true })).toBe(2)
  })

  it.each([
    ['camera', 'camrea', 53],
    ['alexa', 'alxa', 51],
    ['alexa', 'alexo', 37],
    ['a', 'b', 0],
    ['alexa mini', 'alexa', 90],
    ['arri alexa', 'alexa', 70],
  ])('compares %s with %s: %i', (text, term, score) => expect(similarityScore(text, term)).toBe(score))

  it('scores earlier places and word starts higher', () => {
    expect(substringPositionScore('arri alexa', 'alexa')).toBe(27)
    expect(substringPositionScore('arri alexa', 'alexa', { withinToken: true })).toBe(24)
    expect(substringPositionScore('arri', 'sony')).toBe(0)
  })

  it.each([
    ['Müller', '657'],
    ['Meyer', '67'],
    ['Schneider', '8627'],
    ['Schnaider', '8627'],
    ['Aho', '0'],
    ['123', ''],
  ])('gives %s the sound %s', (word, code) => expect(colognePhonetic(word)).toBe(code))

  it('hears names that sound alike, but not with another first letter', () => {
    expect(isPhoneticMatch('Maier', 'Meyer')).toBe(true)
    expect(isPhoneticMatch('Fischer', 'Wischer')).toBe(false)
    expect(isPhoneticMatch('123', '456')).toBe(false)
    expect(phoneticFirstLetter('Hans')).toBe('a')
  })
})

it.each([
  ['dop', 'Director of photography', true],
  ['dp', 'Kamera (DoP)', true],
  ['cinematographer', 'Kamera (DoP)', true],
  ['cinematographer', 'DPA 4060', false],
  ['dp', 'Anna Dopfer', false],
  ['tasche', 'Rain bags', true],
  ['1ac', '1st AC', true],
  ['2ac', '2. Kameraassistenz', true],
  ['kameramann', 'Director of photography', true],
  ['dop', 'Bildgestaltung', true],
  ['gaffer', 'Oberbeleuchterin', true],
  ['regieassistenz', '1st AD', true],
])('takes "%s" for a name of "%s": %s', (term, text, isHeld) =>
  expect(holdsTerm(searchField(text), term)).toBe(isHeld),
)

it('knows related words both ways', () => {
  expect([...(SYNONYM_SETS.get('battery') ?? [])]).toEqual(['batteries', 'akku', 'akkus'])
  expect([...(SYNONYM_SETS.get('dtap') ?? [])]).toEqual(['d-tap', 'p-tap', 'ptap', 'dtp'])
  expect([...(SYNONYM_SETS.get('tx') ?? [])]).toEqual(['transmitter', 'transmitters'])
})

describe('relevance of a field', () => {
  it('adds up terms and what all of them earn together', () => {
    expect(scoreFieldMatch('alexa', ['alexa'], ['alexa'])).toBe(95)
    expect(scoreFieldMatch('alexa', ['alexa'], ['alexa'], { fieldWeight: 2 })).toBe(190)
    expect(scoreFieldMatch('alexa', ['alexa'], ['alexa', 'qqqq'])).toBe(28)
    expect(scoreField('ARRI Alexa-Mini', ['alexa', 'mini'])).toBe(160)
    expect(scoreField('camera', ['came'])).toBe(66)
    expect(scoreField(null, ['alexa'])).toBe(0)
  })
})

describe('tiers', () => {
  const { FUZZY, WORD_BOUNDARY } = MATCH_TIER
  it.each([
    ['alexa mini', 'alexamini', { tier: WORD_BOUNDARY, score: 100 }],
    ['arri alexa mini', 'alexamini', { tier: WORD_BOUNDARY, score: 25 }],
    ['anton bauer dionic', 'abd', { tier: WORD_BOUNDARY, score: 30 }],
    ['camera', 'camrea', { tier: FUZZY, score: 53 }],
    ['camera', 'zoom', { tier: MATCH_TIER.NONE, score: 0 }],
  ])('%s for %s', (text, term, result) => expect(matchTermTier(text, text.split(' '), term)).toEqual(result))

  it('needs every term in some field', () => {
    expect(matchAllTerms(['ARRI', 'Alexa Mini'], ['arri', 'mini'])?.tier).toBe(WORD_BOUNDARY)
    expect(matchAllTerms(['ARRI', null], ['arri', 'venice'])).toBeUndefined()
    expect(matchAllTerms(['ARRI'], ['-'])).toBeUndefined()
    expect(matchAllTerms([], [])).toEqual({ tier: MATCH_TIER.NONE, score: 100 })
    expect(matchAllTerms(['V-Mount battery'], ['akku'])?.tier).toBe(WORD_BOUNDARY)
  })

  it('puts the best first', () => {
    const lenses = ['Zoom 77 no. 5', 'Prime 50', 'Prime no. 77', 'Primo 77']
    expect(rankMatches(lenses, 'no. 77', (name) => [name])).toEqual(['Prime no. 77', 'Zoom 77 no. 5'])
    expect(rankMatches(lenses, 'prime', (name) => [name])).toEqual(['Prime 50', 'Prime no. 77'])
    expect(rankMatches(lenses, 'prine', (name) => [name])).toContain('Prime 50')
  })

  it.each([
    ['dtap', 'DTAP splitter', 'D-Tap to LEMO'],
    ['abd', 'Abdeckplane', 'Anton/Bauer Dionic'],
    ['gummihuhn', 'Gummihuhn, rot', 'Ronin 4D'],
  ])('finds by "%s" in a list %s, and what else is called so', (query, named, meant) => {
    const search = searchTexts(({ name }: { name: string }) => [name])
    const gear = ['Sandbag', meant, named].map((name) => ({ name }))
    expect(search(gear, query).map(({ name }) => name)).toEqual([named, meant])
  })

  it('makes a test for lists that filter while somebody types', () => {
    expect(createMultiTermMatcher('  ')).toBeNull()
    const matches = createMultiTermMatcher('munchen akku')
    expect(matches?.(['Battery plate', 'München'])).toBe(true)
    expect(matches?.(['Battery plate', 'Berlin'])).toBe(false)
  })
})

it.each([
  [['cam', 'camera'], 'camra', 'camera'],
  [['cam'], 'ca', null],
  [['abcdxy', 'abcdzz'], 'abcdef', 'abcdxy'],
  [['camera'], 'camera', null],
  [null, 'camera', null],
])('of %j the closest to "%s" is %s', (candidates, word, expected) =>
  expect(getDidYouMeanWord(candidates, word)).toBe(expected),
)

it.each([
  ['#Project alexa', 'alexa', 'project'],
  ['alexa  @crew mini', 'alexa mini', 'crew'],
  ['type:OwnedGear sony', 'sony', 'ownedGear'],
  ['alexa#project #project', 'alexa#project', 'project'],
  // Only the first of them is looked at.
  ['#foo #project alexa', '#foo #project alexa', null],
  ['#constructor', '#constructor', null],
  [' #owned-gear ', ' #owned-gear ', null],
  [null, '', null],
])('reads from %j what is searched and which kind', (query, cleanQuery, modifier) =>
  expect(parseQueryModifier(query)).toEqual({ cleanQuery, modifier }),
)

it('marks every word of a query, whatever its accents, and joins marks that touch', () => {
  const marked = (text: string, query: string | string[]) =>
    highlightMatches(text, query)
      .map((piece) => (piece.isMatch ? `[${piece.text}]` : piece.text))
      .join('')
  expect(marked('ARRI ALEXA Mini LF', ['alexa', 'lf'])).toBe('ARRI [ALEXA] Mini [LF]')
  expect(marked('München', ['munch', 'chen'])).toBe('[München]')
  expect(marked('Alexa', 'a')).toBe('Alexa')
})

describe('did you mean', () => {
  const counts = new Map()
  for (const text of ['München', 'ALEXA Mini', 'ALEXA LF', 'Alexa', 'SmallHD', 'Meyer'])
    countWords(counts, text, 1)
  const corpus = buildDidYouMeanCorpus(counts)

  it.each([
    ['alxa mini', 'ALEXA mini'],
    ['munchn', 'München'],
    ['ladegeart', 'Ladegerät'],
    ['alexamini', 'ALEXA Mini'],
    ['xy', null],
    ['smallhd', null],
    ['objektiv', null],
    ['akku ale 35', null],
    ['Maier', 'Meyer'],
  ])('corrects "%s" to %s', (query, meant) => expect(correctQuery(query, corpus)[0] ?? null).toBe(meant))

  it('offers whole queries with one word corrected', () => {
    expect(getDidYouMeanSuggestions('alxa mini', corpus).map(({ suggestion }) => suggestion)).toEqual([
      'ALEXA mini',
    ])
    expect(getDidYouMeanSuggestions('alexa "mini lf"', corpus)).toEqual([])
  })
})
