/**
 * Holds what the privacy policy says about services outside this system, as two constant lists
 * with no logic of their own. Which list an entry belongs to depends on who makes the call: the
 * server in a person's place, or the browser, which shows its own network address. That is why AI
 * providers with the same purpose stand in both lists, OpenAI in the first, Anthropic and Google
 * Gemini in the second. The English and the German policy hand both lists to ServicesTable below a
 * sentence that describes the way of calling, so an entry moved to the other list comes under the
 * other promise.
 */
interface OutsideService {
  /**
   * Stands outside the two languages because it is the same in both. The policy texts also name
   * OpenAI in their prose, as the one service that can tell who asks by the key, so that sentence
   * has to change along with its entry.
   */
  name: string
  /** The server's address: the policy has to name each one that this system calls. */
  host: string
  /** What the service is for, and what it gets to know. */
  en: [purpose: string, gets: string]
  /**
   * Same order as in English: first the purpose, then what the service gets. Both are plain
   * strings, so the compiler notices a missing half but not two swapped ones. The second half
   * answers the column title "Was er erfährt" and therefore stands in the accusative: Open-Meteo
   * has "Wetter" and then "Den Ort, auf etwa einen Kilometer gerundet", not "Der Ort". Since both
   * languages are required, a service can't be added with a text in one of them alone.
   */
  de: [purpose: string, gets: string]
}

/** Asked by the server in a person's place: they don't learn who wants to know. Only OpenAI gets that person's key. */
export const askedByServer: readonly OutsideService[] = [
  {
    name: 'Open-Meteo',
    host: 'api.open-meteo.com',
    en: ['Weather', 'The place, rounded to about a kilometer'],
    de: ['Wetter', 'Den Ort, auf etwa einen Kilometer gerundet'],
  },
  {
    name: 'Nominatim (OpenStreetMap)',
    host: 'nominatim.openstreetmap.org',
    en: [
      'Finding addresses, and hospitals near a location',
      'The address that you type; for hospitals the place, rounded to about a kilometer',
    ],
    de: [
      'Adressen finden, und Krankenhäuser in der Nähe eines Drehorts',
      'Die Adresse, die du eingibst; für Krankenhäuser den Ort, auf etwa einen Kilometer gerundet',
    ],
  },
  {
    name: 'OpenRouteService',
    host: 'api.openrouteservice.org',
    en: ['Travel times', 'Start and destination'],
    de: ['Fahrzeiten', 'Start und Ziel'],
  },
  {
    name: 'OpenHolidays',
    host: 'openholidaysapi.org',
    en: ['Public holidays', 'Country and year'],
    de: ['Feiertage', 'Land und Jahr'],
  },
  {
    name: 'VIES (European Commission)',
    host: 'ec.europa.eu',
    en: ['Checking VAT ids', 'The VAT id of your customer'],
    de: ['Umsatzsteuer-IDs prüfen', 'Die Umsatzsteuer-ID aus dem Kundenkontakt'],
  },
  {
    name: 'OpenAI',
    host: 'api.openai.com',
    en: ['Reading papers with AI, once you enter a key', 'Text and picture of what you have read'],
    de: [
      'Papiere mit KI lesen, wenn du einen Schlüssel einträgst',
      'Text und Bild dessen, was du lesen lässt',
    ],
  },
]

/** Reached by the browser itself, which tells them its network address. */
export const reachedByBrowser: readonly OutsideService[] = [
  {
    name: 'Cloudflare Turnstile',
    host: 'challenges.cloudflare.com',
    en: [
      'Tells people from programs at sign-in and sign-up, where this installation uses it',
      'What it needs to tell, such as how the browser behaves',
    ],
    de: [
      'Unterscheidet beim Anmelden und Registrieren Menschen von Programmen, wenn diese Installation es nutzt',
      'Was es dafür braucht, etwa wie sich der Browser verhält',
    ],
  },
  {
    name: 'Lexware Office',
    host: 'api.lexware.io',
    en: ['Taking over drafts, once you enter a key', 'The draft with its customer, when you hand it over'],
    de: [
      'Entwürfe übernehmen, wenn du einen Schlüssel einträgst',
      'Den Entwurf mit den Kundendaten, wenn du ihn übergibst',
    ],
  },
  {
    name: 'sevDesk',
    host: 'my.sevdesk.de',
    en: ['Taking over drafts, once you enter a key', 'The draft with its customer, when you hand it over'],
    de: [
      'Entwürfe übernehmen, wenn du einen Schlüssel einträgst',
      'Den Entwurf mit den Kundendaten, wenn du ihn übergibst',
    ],
  },
  {
    name: 'Stripe',
    host: 'api.stripe.com',
    en: [
      'Payment in the store',
      'Your order and your account’s email address; name, address and payment you enter there',
    ],
    de: [
      'Bezahlen im Shop',
      'Deine Bestellung und die E-Mail-Adresse deines Kontos; Name, Anschrift und Zahlung gibst du dort ein',
    ],
  },
  {
    name: 'Anthropic',
    host: 'api.anthropic.com',
    en: ['Reading papers with AI, once you enter a key', 'Text and picture of what you have read'],
    de: [
      'Papiere mit KI lesen, wenn du einen Schlüssel einträgst',
      'Text und Bild dessen, was du lesen lässt',
    ],
  },
  {
    name: 'Google Gemini',
    host: 'generativelanguage.googleapis.com',
    en: ['Reading papers with AI, once you enter a key', 'Text and picture of what you have read'],
    de: [
      'Papiere mit KI lesen, wenn du einen Schlüssel einträgst',
      'Text und Bild dessen, was du lesen lässt',
    ],
  },
]
