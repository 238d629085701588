/** The counties in the order of their official codes, 001 to 047. */
export const COUNTIES =
  `Mombasa, Kwale, Kilifi, Tana River, Lamu, Taita Taveta, Garissa, Wajir, Mandera, Marsabit, Isiolo,
  Meru, Tharaka Nithi, Embu, Kitui, Machakos, Makueni, Nyandarua, Nyeri, Kirinyaga, Murang'a, Kiambu, Turkana,
  West Pokot, Samburu, Trans Nzoia, Uasin Gishu, Elgeyo/Marakwet, Nandi, Baringo, Laikipia, Nakuru, Narok, Kajiado,
  Kericho, Bomet, Kakamega, Vihiga, Bungoma, Busia, Siaya, Kisumu, Homa Bay, Migori, Kisii, Nyamira, Nairobi City`
    .split(',')
    .map(name => name.trim());

/**
 * Constituencies with their wards, for some counties. Where a list is missing, members type the name:
 * other counties have no constituencies here, and Kiambu has them without wards.
 */
export const CONSTITUENCIES: Record<string, Record<string, string>> = {
  Mombasa: {
    Changamwe: 'Port Reitz, Kipevu, Airport, Changamwe, Chaani',
    Jomvu: 'Jomvu Kuu, Miritini, Mikindani',
    Kisauni: 'Mjambere, Junda, Bamburi, Mwakirunge, Mtopanga, Magogoni, Shanzu',
    Nyali: "Frere Town, Ziwa la Ng'ombe, Mkomani, Kongowea, Kadzandani",
    Likoni: 'Mtongwe, Shika Adabu, Bofu, Likoni, Timbwani',
    Mvita: 'Mji wa Kale/Makadara, Tudor, Tononoka, Shimanzi/Ganjoni, Majengo',
  },
  Kiambu: {
    'Gatundu South': '',
    'Gatundu North': '',
    Juja: '',
    'Thika Town': '',
    Ruiru: '',
    Githunguri: '',
    Kiambu: '',
    Kiambaa: '',
    Kabete: '',
    Kikuyu: '',
    Limuru: '',
    Lari: '',
  },
  'Uasin Gishu': {
    Soy: "Moi's Bridge, Kapkures, Ziwa, Segero/Barsombe, Kipsomba, Soy, Kuinet/Kapsuswa",
    Turbo: 'Ngenyilel, Tapsagoi, Kamagut, Kiplombe, Kapsaos, Huruma',
    Moiben: 'Tembelio, Sergoit, Karuna/Meibeki, Moiben, Kimumu',
    Ainabkoi: 'Kapsoya, Kaptagat, Ainabkoi/Olare',
    Kapseret: 'Simat/Kapseret, Kipkenyo, Ngeria, Megun, Langas',
    Kesses: 'Racecourse, Cheptiret/Kipchamo, Tulwet/Chuiyat, Tarakwa',
  },
  Kisumu: {
    'Kisumu East': "Kajulu, Kolwa East, Manyatta 'B', Nyalenda 'A', Kolwa Central",
    'Kisumu West': 'South West Kisumu, Central Kisumu, Kisumu North, West Kisumu, North West Kisumu',
    'Kisumu Central': "Railways, Migosi, Shaurimoyo Kaloleni, Market Milimani, Kondele, Nyalenda 'B'",
    Seme: 'West Seme, Central Seme, East Seme, North Seme',
    Nyando: 'East Kano/Wawidhi, Awasi/Onjiko, Ahero, Kabonyo/Kanyagwal, Kobura',
    Muhoroni: "Miwani, Ombeyi, Masogo/Nyang'oma, Chemelil, Muhoroni/Koru",
    Nyakach: 'South West Nyakach, North Nyakach, Central Nyakach, West Nyakach, South East Nyakach',
  },
  'Nairobi City': {
    Westlands: 'Kitisuru, Parklands/Highridge, Karura, Kangemi, Mountain View',
    'Dagoretti North': 'Kilimani, Kawangware, Gatina, Kileleshwa, Kabiro',
    'Dagoretti South': 'Mutu-ini, Ngando, Riruta, Uthiru/Ruthimitu, Waithaka',
    Langata: 'Karen, Nairobi West, Mugumo-ini, South C, Nyayo Highrise',
    Kibra: "Laini Saba, Lindi, Makina, Woodley/Kenyatta Golf Course, Sarang'ombe",
    Roysambu: 'Githurai, Kahawa West, Zimmerman, Roysambu, Kahawa',
    Kasarani: 'Clay City, Mwiki, Kasarani, Njiru, Ruai',
    Ruaraka: 'Baba Dogo, Utalii, Mathare North, Lucky Summer, Korogocho',
    'Embakasi South': 'Imara Daima, Kwa Njenga, Kwa Reuben, Pipeline, Kware',
    'Embakasi North': 'Kariobangi North, Dandora Area I, Dandora Area II, Dandora Area III, Dandora Area IV',
    'Embakasi Central': 'Kayole North, Kayole Central, Kayole South, Komarock, Matopeni/Spring Valley',
    'Embakasi East': 'Upper Savannah, Lower Savannah, Embakasi, Utawala, Mihango',
    'Embakasi West': 'Umoja I, Umoja II, Mowlem, Kariobangi South',
    Makadara: 'Maringo/Hamza, Viwandani, Harambee, Makongeni',
    Kamukunji: 'Pumwani, Eastleigh North, Eastleigh South, Airbase, California',
    Starehe: 'Nairobi Central, Ngara, Pangani, Ziwani/Kariokor, Landimawe, Nairobi South',
    Mathare: 'Hospital, Mabatini, Huruma, Ngei, Mlango Kubwa, Kiamaiko',
  },
};
