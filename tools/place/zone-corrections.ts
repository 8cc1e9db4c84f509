/**
 * Towns near borders that keep another time than the list of towns says, by their zone. Found by
 * comparing all towns with a map of the zones' borders (npm `geo-tz` 8.1.9); where the map puts a
 * town into another country, the list holds.
 */
const townsByZone: Readonly<Record<string, readonly number[]>> = {
  'America/Manaus': [
    3393929, // Nhamundá
  ],
  'America/Belem': [
    3391387, // Porto de Moz
  ],
  'America/Recife': [
    3389462, // Santa Maria da Boa Vista
  ],
  'America/Maceio': [
    3453300, // Poço Verde
  ],
  'America/Coyhaique': [
    3894426, // Coyhaique
    3874997, // Puerto Aisén
  ],
  'Asia/Nicosia': [
    18918, // Protaras
    146209, // Paralímni
    146661, // Derýneia
  ],
  'Asia/Famagusta': [
    146286, // Mórfou
    146392, // Léfka
  ],
  'Asia/Qyzylorda': [
    1521368, // Baikonur
    9858283, // Tyuratam
  ],
  'Asia/Ulaanbaatar': [
    1515007, // Uliastai
    1515167, // Tosontsengel
    1516393, // Altai
  ],
  'America/Matamoros': [
    3995050, // Nava
    4018761, // Allende
    3979706, // Zaragoza
    3995395, // Morelos
    3980122, // Villa Unión
    3980123, // Villa Union
    3520271, // Ciudad Río Bravo
    3514868, // Valle Hermoso
    3530590, // Ciudad Miguel Alemán
    3483393, // Ciudad Gustavo Díaz Ordaz
    3522525, // Nuevo Progreso
    3530602, // Ciudad Camargo
  ],
  'America/Bahia_Banderas': [
    4029308, // San José del Valle
    3985912, // San Juan de Abajo
    4029337, // Las Jarretaderas
    4029309, // El Porvenir
  ],
  'Asia/Ust-Nera': [
    2120048, // Ust-Nera
  ],
  'Asia/Khandyga': [
    2022773, // Khandyga
    6930488, // Nezhdaninskoe
  ],
  'Asia/Damascus': [
    166285, // Kabbasin
  ],
  'America/Indiana/Vincennes': [
    4266307, // Vincennes
  ],
  'America/New_York': [
    4653999, // Rockwood
  ],
  'Asia/Tashkent': [
    1513331, // Quvasoy
    1216189, // Shohimardon
    1513886, // Jizzakh
    1215694, // Zomin Shaharchasi
    1514011, // Gagarin Shahri
    1513038, // Paxtakor Shahri
    1514125, // Do'stlik Shahri
  ],
};

export const zoneCorrections: ReadonlyMap<string, string> = new Map(
  Object.entries(townsByZone).flatMap(([zone, ids]) =>
    ids.map((id): [string, string] => [String(id), zone]),
  ),
);
