/*
 * Turns a fixed table of names, cities, countries and websites into house records marked as
 * global. The records are made once, when the module loads, and each gets its id from name and
 * city alone. The same prefix that starts these ids later tells whether a house came from here, so
 * no lookup in the table is needed.
 */
import type { UserRentalHouse } from '@/data/records/userRentalHouses'

/**
 * Known houses by name, city as its people write it, country and website. Streets and numbers change too often to be
 * right here.
 */
const houses: readonly (readonly [name: string, city: string, country: string, website: string])[] = [
  ['ARRI Rental', 'München', 'DE', 'arrirental.com'],
  ['ARRI Rental', 'Berlin', 'DE', 'arrirental.com'],
  ['Camelot Broadcast Services', 'Berlin', 'DE', 'camelot-berlin.de'],
  ['Cinegate', 'Berlin', 'DE', 'cinegate.de'],
  ['Dedo Weigert Film', 'München', 'DE', 'dedoweigertfilm.de'],
  ['FGV Schmidle', 'München', 'DE', 'fgv-rental.de'],
  ['Maier Bros.', 'Köln', 'DE', 'maierbros.de'],
  ['MBF Filmtechnik', 'Frankfurt', 'DE', 'mbf.de'],
  ['Vantage Film', 'Weiden', 'DE', 'vantagefilm.com'],
  ['ARRI Rental', 'Uxbridge', 'GB', 'arrirental.com'],
  ['Movietech', 'Iver Heath', 'GB', 'movietech.co.uk'],
  ['Panavision', 'Greenford', 'GB', 'panavision.com'],
  ['VMI', 'London', 'GB', 'vmi.tv'],
  ['Eye-Lite', 'Bruxelles', 'BE', 'eye-lite.com'],
  ['Camalot', 'Amsterdam', 'NL', 'camalot.nl'],
  ['Transpalux', 'Gennevilliers', 'FR', 'transpalux.com'],
  ['TSF', 'Saint-Denis', 'FR', 'tsf.fr'],
  ['Ovide', 'Barcelona', 'ES', 'ovide.com'],
  ['Servicevision', 'Barcelona', 'ES', 'servicevision.es'],
  ['Panalight', 'Roma', 'IT', 'panalight.it'],
  ['Vantage Film', 'Praha', 'CZ', 'vantagefilm.com'],
  ['Heliograf', 'Warszawa', 'PL', 'heliograf.pl'],
  ['Sparks', 'Budapest', 'HU', 'sparks.hu'],
  ['VisionTeam', 'Budapest', 'HU', 'visionteam.hu'],
  ['Dagsljus', 'Stockholm', 'SE', 'dagsljus.se'],
  ['Storyline Studios', 'Oslo', 'NO', 'storyline.no'],
  ['Angel Films', 'Helsinki', 'FI', 'angelfilms.fi'],
  ['Kukl', 'Reykjavík', 'IS', 'kukl.is'],
  ['AbelCine', 'New York', 'US', 'abelcine.com'],
  ['Hand Held Films', 'New York', 'US', 'handheldfilms.com'],
  ['TCS', 'New York', 'US', 'tcsfilm.com'],
  ['Camtec', 'Burbank', 'US', 'camtec.tv'],
  ['Keslow Camera', 'Culver City', 'US', 'keslowcamera.com'],
  ['Otto Nemenz', 'Los Angeles', 'US', 'ottonemenz.com'],
  ['Panavision', 'Woodland Hills', 'US', 'panavision.com'],
  ['Radiant Images', 'Los Angeles', 'US', 'radiantimages.com'],
  ['Koerner Camera Systems', 'Portland', 'US', 'koernercamera.com'],
  ['Lensrentals', 'Memphis', 'US', 'lensrentals.com'],
  ['Rule Boston Camera', 'Boston', 'US', 'rule.com'],
  ['MELS', 'Montréal', 'CA', 'mels-studios.com'],
  ['William F. White', 'Toronto', 'CA', 'whites.com'],
  ['Cameraquip', 'Melbourne', 'AU', 'cameraquip.com.au'],
  ['Lemac', 'Melbourne', 'AU', 'lemac.com.au'],
  ['John Barry Sales', 'Sydney', 'AU', 'johnbarry.com.au'],
  ['Rubber Monkey', 'Wellington', 'NZ', 'rubbermonkey.co.nz'],
  ['Media Film Service', 'Cape Town', 'ZA', 'mediafilmservice.com'],
]

/**
 * Written by `idOf` and tested by `isOfDirectory`. With another prefix, houses stored under the
 * old ids would no longer be recognised, and ids made elsewhere must not start with it.
 */
const idStart = 'directory:'

/**
 * The city is part of the id because some names stand in the table for several cities; two rows
 * equal in both would share one id. Correcting the spelling of either can give a house a new id,
 * while country and website can change freely. NFD splits an accented letter into base and mark,
 * and the marks must go before the last step, or they would turn into dashes: "Köln" becomes
 * "koln", not "ko-ln". A run of other characters becomes one dash, so "Bros. Köln" ends as
 * "bros-koln".
 */
const idOf = (name: string, city: string) =>
  `${idStart}${`${name} ${city}`
    .normalize('NFD')
    .toLowerCase()
    .replace(/\p{M}/gu, '')
    .replace(/[^a-z0-9]+/g, '-')}`

/** The houses with equal ids on all devices: they are stored once somebody stars or chooses a house. */
export const houseDirectory: readonly UserRentalHouse[] = houses.map(([name, city, country, website]) => ({
  id: idOf(name, city),
  name,
  city,
  country,
  website,
  is_global: true,
}))

/** Whether everybody has the house under this id, also whoever has made it one of their own since. */
export const isOfDirectory = ({ id }: Pick<UserRentalHouse, 'id'>): boolean => id.startsWith(idStart)
