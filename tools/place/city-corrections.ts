/** What the sources get wrong in large cities; found by reading the first few hundred rows. */
export interface CityCorrection {
  readonly population?: number;
  readonly name?: string;
  /** Another spelling that people look for. */
  readonly local?: string;
  readonly zh?: string;
  readonly hant?: string;
  readonly hk?: string;
  readonly ja?: string;
}

export const corrections: Readonly<Record<string, CityCorrection>> = {
  1850147: { ja: '東京' }, // Tokyo
  1668341: { hant: '臺北' }, // Taipei
  1821274: { local: 'Macao' }, // Macau
  6362987: { zh: '休达', ja: 'セウタ' }, // Ceuta
  360995: { zh: '吉萨' }, // Giza
  1267995: { zh: '坎普尔' }, // Kanpur
  1692192: { zh: '奎松市', ja: 'ケソン' }, // Quezon City
  1179400: { zh: '费萨拉巴德' }, // Faisalabad
  3492908: { zh: '圣多明各', hant: '聖多明哥', ja: 'サントドミンゴ' }, // Santo Domingo
  1645524: { zh: '德波', ja: 'デポック' }, // Depok
  195272: { population: 107227 }, // Kakamega
  3904906: { zh: '圣克鲁斯' }, // Santa Cruz de la Sierra
  11838258: { zh: '巴彦淖尔' }, // Bayan Nur
  3998655: { zh: '莱昂' }, // León
  2761369: { ja: 'ウィーン' }, // Vienna
  12165956: { population: 52508 }, // Kallakurichi
  3529612: { zh: '埃卡特佩克' }, // Ecatepec de Morelos
  1264728: { zh: '卢迪亚纳' }, // Ludhiana
  1720151: { name: 'Caloocan', zh: '卡洛奥坎', ja: 'カローカン' }, // Caloocan City
  1622786: { zh: '望加锡' }, // Makassar
  1258847: { zh: '拉杰果德' }, // Rajkot
  1177662: { zh: '古杰兰瓦拉' }, // Gujranwala
  8581443: { zh: '南坦格朗' }, // South Tangerang
  6940394: { zh: '埼玉' }, // Saitama
  1270926: { population: 21572 }, // Gorakhpur
  1259652: { zh: '平布里' }, // Pimpri
  1254661: { zh: '塔那' }, // Thane
  520555: { zh: '下诺夫哥罗德', ja: 'ニジニ・ノヴゴロド' }, // Nizhny Novgorod
  1642548: { population: 100000 }, // Jepara
  1261162: { population: 29960 }, // Nowrangapur
  1271951: { zh: '法里达巴德' }, // Faridabad
  1271308: { zh: '加济阿巴德' }, // Ghaziabad
  1272979: { zh: '丹巴德' }, // Dhanbad
  3461786: { zh: '瓜鲁柳斯' }, // Guarulhos
  1502026: { zh: '克拉斯诺亚尔斯克', ja: 'クラスノヤルスク' }, // Krasnoyarsk
  1842485: { zh: '高阳', ja: '高陽' }, // Goyang
  1897000: { zh: '城南', ja: '城南' }, // Seongnam
  1838716: { zh: '富川', ja: '富川' }, // Bucheon
  1845604: { zh: '清州', ja: '清州' }, // Cheongju
  1843847: { zh: '华城', ja: '華城' }, // Hwaseong
  1846898: { zh: '安养', ja: '安養' }, // Anyang
  1842943: { zh: '金海', ja: '金海' }, // Gimhae
  472045: { zh: '沃罗涅日' }, // Voronezh
  1270396: { zh: '豪拉' }, // Howrah
  1278149: { zh: '奥兰加巴德' }, // Aurangabad
  1256436: { zh: '索拉普尔' }, // Solapur
  2548885: { zh: '非斯' }, // Fes
  1717512: { zh: '宿务', hant: '宿霧', ja: 'セブ' }, // Cebu City
  6611854: { zh: '内比都', hant: '奈比多', hk: '內比都', ja: 'ネピドー' }, // Nay Pyi Taw
  3394023: { zh: '纳塔尔', ja: 'ナタール' }, // Natal
  1270583: { zh: '瓜廖尔', ja: 'グワーリヤル' }, // Gwalior
  1732905: { zh: '巴生' }, // Klang
  1587923: { zh: '边和', ja: 'ビエンホア' }, // Biên Hòa
  1821940: { population: 39186 }, // Takeo
  358619: { ja: 'ポートサイド' }, // Port Said
  1275817: { zh: '布巴内斯瓦尔' }, // Bhubaneswar
  687700: { name: 'Zaporizhzhia', zh: '扎波罗热', ja: 'ザポリージャ' }, // Zaporizhzhya
  1694781: { name: 'Parañaque' }, // Paranaque City
  1684308: { name: 'Taguig' }, // City of Taguig
  4140963: { name: 'Washington', zh: '华盛顿', ja: 'ワシントン' }, // Washington D.C.
  2530335: { zh: '丹吉尔', ja: 'タンジェ' }, // Tangier
  1650213: { zh: '马辰', ja: 'バンジャルマシン' }, // Banjarmasin
  532096: { zh: '马哈奇卡拉' }, // Makhachkala
  738329: { name: 'Üsküdar' }, // Skutari
  3536729: { zh: '圣地亚哥' }, // Santiago de Cuba
  5128581: { name: 'New York City' }, // New York
  3687925: { name: 'Cali' }, // Santiago de Cali
  104515: { name: 'Mecca' }, // Makkah al Mukarramah
  3991164: { name: 'Querétaro' }, // Querétaro City
  361058: { zh: '亚历山大', hant: '亞歷山卓', hk: '亞歷山大' }, // Alexandria
  184745: { zh: '内罗毕', hant: '奈洛比', hk: '內羅畢' }, // Nairobi
  108410: { zh: '利雅得', hant: '利雅德', hk: '利雅得' }, // Riyadh
  5391811: { zh: '圣迭戈', hant: '聖地牙哥', hk: '聖地牙哥' }, // San Diego
  2147714: { hant: '雪梨' }, // Sydney
  2063523: { hant: '伯斯' }, // Perth
  2174003: { hant: '布里斯本' }, // Brisbane
  292223: { hant: '杜拜' }, // Dubai
  745044: { hant: '伊斯坦堡' }, // Istanbul
  2078025: { hant: '阿得雷德' }, // Adelaide
  6077243: { hant: '蒙特婁', hk: '滿地可' }, // Montreal
  4699066: { hant: '休士頓', hk: '休斯頓' }, // Houston
  3470127: { hant: '美景市' }, // Belo Horizonte
  1277333: { hant: '邦加羅爾' }, // Bengaluru
  703448: { ja: 'キーウ' }, // Kyiv
  95446: { zh: '埃尔比勒', ja: 'アルビール' }, // Erbil
  1798425: { population: 60000 }, // Puyang
  1802875: { name: 'Liuyang', zh: '浏阳' }, // Guankou
  12492662: { name: 'Mianzhu', zh: '绵竹' }, // Mianzhu, Deyang, Sichuan
  12492660: { name: 'Longling' }, // Longling County
  6696918: { name: 'Taoyuan', zh: '桃园' }, // Taoyuan City
  2036670: { zh: '富拉尔基' }, // Hulan Ergi
  7910932: { zh: '香格里拉' }, // Shangri-La
  1818920: { name: 'Sha Tin', zh: '沙田' }, // Shatin
  1818506: { zh: '将军澳' }, // Tseung Kwan O
  1819873: { zh: '粉岭' }, // Fanling
  706483: { ja: 'ハルキウ' }, // Kharkiv
  3191281: { hk: '薩拉熱窩' }, // Sarajevo
  3186886: { hant: '札格瑞布' }, // Zagreb
  3176959: { hant: '佛羅倫斯', hk: '佛羅倫斯' }, // Florence
  3172394: { hant: '拿坡里' }, // Naples
  4335045: { hant: '紐奧良' }, // New Orleans
  5391959: { hk: '三藩市' }, // San Francisco
  2179537: { hant: '威靈頓', hk: '威靈頓' }, // Wellington
  2193733: { zh: '奥克兰' }, // Auckland
  5856195: { zh: '檀香山' }, // Honolulu
  290030: { hant: '杜哈' }, // Doha
  611717: { hant: '提比里斯' }, // Tbilisi
  2172517: { hant: '坎培拉', hk: '坎培拉' }, // Canberra
  292672: { name: 'Sharjah' }, // Sharjah city
  3492914: { zh: '圣地亚哥' }, // Santiago de los Caballeros
  3450554: { zh: '萨尔瓦多', hant: '薩爾瓦多', hk: '薩爾瓦多', ja: 'サルバドール' }, // Salvador
  701822: { zh: '马里乌波尔', ja: 'マリウポリ' }, // Mariupol
  3703443: { zh: '巴拿马城', hant: '巴拿馬市', hk: '巴拿馬城', ja: 'パナマシティ' }, // Panamá
  3598132: { zh: '危地马拉城', hant: '瓜地馬拉市', hk: '危地馬拉城', ja: 'グアテマラシティ' }, // Guatemala City
  285787: { zh: '科威特城', ja: 'クウェートシティ' }, // Kuwait City
  3424934: { zh: '圣皮埃尔', ja: 'サンピエール' }, // Saint-Pierre
  6295587: { zh: '巴淡', ja: 'バタム' }, // Batam
};

/** Listed as towns of their own, or with the people of a whole county. */
export const districts: ReadonlySet<string> = new Set([
  '1262111', // Najafgarh
  '1261809', // Narela
  '2422488', // Camayenne
  '1931681', // Victoria
  '5110302', // Brooklyn
  '5133273', // Borough of Queens
  '5125771', // Manhattan
  '5110266', // The Bronx
  '5139568', // Staten Island
  '7602670', // Zhu Cheng City
  '1723510', // Budta
  '1978681', // Malingao
  '3526683', // Iztapalapa
  '3514674', // Gustavo Adolfo Madero
  '3530139', // Coyoacán
  '3515428', // Tlalpan
  '3827409', // Cuauhtémoc
  '3532497', // Azcapotzalco
  '3514450', // Xochimilco
  '3526700', // Iztacalco
  '3827408', // Miguel Hidalgo
  '3827406', // Benito Juárez
  '3515463', // Tláhuac
  '3523760', // Magdalena Contreras
  '3530049', // Cuajimalpa
]);
