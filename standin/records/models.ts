import type { ConfigGroup } from '@/common/api/types/carDetectionManage'

/**
 * All car models, by brand, manufacturer and series. A brand begins with its initial, a manufacturer with the first
 * characters of its VINs, and a series with its body type. A model has a name, a drive and its price as a new car in
 * 万元. One series has no models.
 */
const catalog: Record<string, Record<string, Record<string, string>>> = {
  'A 奥迪': {
    'LFV 一汽奥迪': {
      A4L: 'sedan: 40 TFSI 时尚动感型 2.0T 32.18, 45 TFSI quattro 臻选动感型 2.0T 40.38',
      A6L: 'sedan: 40 TFSI 豪华致雅型 2.0T 42.79, 55 TFSI quattro 尊享致雅型 3.0T 65.68',
      Q5L: 'suv: 40 TFSI 荣享时尚型 2.0T 39.98, 45 TFSI 臻选动感型 2.0T 45.68',
    },
  },
  'B 宝马': {
    'LBV 华晨宝马': {
      '3系': 'sedan: 320Li M运动套装 2.0T 31.99, 325Li M运动套装 2.0T 34.99',
      '5系': 'sedan: 525Li 豪华套装 2.0T 43.99, 530Li 行政型 M运动套装 2.0T 52.55',
      X3: 'suv: xDrive25i M运动套装 2.0T 39.96, xDrive30i 尊享型 M运动套装 2.0T 47.46',
    },
  },
  'B 奔驰': {
    'LE4 北京奔驰': {
      C级: 'sedan: C 200 L 时尚型运动版 1.5T 33.23, C 260 L 运动版 1.5T 36.23',
      E级: 'sedan: E 260 L 运动型 2.0T 45.07, E 300 L 时尚型 2.0T 50.08',
      GLC: 'suv: GLC 260 L 4MATIC 动感型 2.0T 42.78, GLC 300 L 4MATIC 豪华型 2.0T 53.13',
    },
  },
  'B 本田': {
    'LHG 广汽本田': {
      雅阁: 'sedan: 260TURBO 精英版 1.5T 19.98, 260TURBO 旗舰版 1.5T 22.98',
      奥德赛: 'mpv: 2.0L 混动 锐·领享版 2.0L 27.98',
    },
    'LVH 东风本田': {
      思域: 'sedan: 240TURBO CVT 劲控版 1.5T 14.19, 180TURBO 手动 先锋版 1.5T 12.99',
      'CR-V': 'suv: 240TURBO 两驱风尚版 1.5T 19.49, 240TURBO 四驱尊贵版 1.5T 24.29',
    },
  },
  'B 别克': {
    'LSG 上汽通用': {
      GL8: 'mpv: ES陆尊 653T 豪华型 2.0T 32.99, 陆上公务舱 652T 舒适型 2.0T 23.29',
    },
  },
  'B 比亚迪': {
    'LGX 比亚迪': {
      汉: 'sedan: EV 创世版 715KM 尊荣型 纯电动 22.98, DM-i 冠军版 121KM 尊荣型 1.5T 18.98',
      宋PLUS: 'suv: DM-i 荣耀版 110KM 旗舰型 1.5L 14.58',
    },
  },
  'D 大众': {
    'LFV 一汽-大众': {
      迈腾: 'sedan: 330TSI 豪华型 2.0T 21.69, 380TSI 尊贵型 2.0T 24.69',
      高尔夫: 'hatch: 280TSI DSG Pro 1.4T 15.08, 200TSI 手动 时尚型 1.2T 12.98',
    },
    'LSV 上汽大众': {
      帕萨特: 'sedan: 330TSI 豪华版 2.0T 20.99, 380TSI 旗舰版 2.0T 25.39',
      途观L: 'suv: 330TSI 自动两驱智享版 2.0T 21.38, 380TSI 自动四驱R-Line 2.0T 27.58',
    },
  },
  'F 丰田': {
    'LVG 广汽丰田': {
      凯美瑞: 'sedan: 2.0G 豪华版 2.0L 19.68, 双擎 2.5HG 豪华版 2.5L 23.98',
      汉兰达: 'suv: 双擎 2.5L 四驱尊贵版 7座 2.5L 31.88',
    },
    'LFM 一汽丰田': {
      卡罗拉: 'sedan: 1.2T S-CVT 精英版 1.2T 12.28, 双擎 1.8L E-CVT 精英版 1.8L 13.58',
      RAV4荣放: 'suv: 2.0L CVT 两驱风尚版 2.0L 19.48, 2.0L CVT 四驱尊贵版 2.0L 22.88',
    },
  },
  'H 哈弗': { 'LGW 长城汽车': { H6: 'suv: 第三代 1.5T 自动两驱Pro 1.5T 11.89' } },
  'R 日产': {
    'LGB 东风日产': {
      天籁: 'sedan: 2.0L XL 舒适版 2.0L 17.98, 2.0T XV AD1 智领旗舰版 2.0T 23.98',
      轩逸: 'sedan: 1.6L CVT 悦享版 1.6L 11.90, 1.6L 手动 舒适版 1.6L 9.98',
    },
  },
  'T 特斯拉': {
    'LRW 特斯拉中国': {
      'Model 3': 'sedan: 后轮驱动版 纯电动 23.19, 长续航全轮驱动版 纯电动 27.19',
      'Model Y': 'suv: 后轮驱动版 纯电动 24.99, 长续航全轮驱动版 纯电动 29.99',
    },
  },
  'W 沃尔沃': {
    'LYV 沃尔沃亚太': {
      S60: 'sedan: B4 智远豪华版 2.0T 30.59',
      XC60: 'suv: B5 四驱智远豪华版 2.0T 40.69',
    },
  },
  'W 五菱': {
    'LZW 上汽通用五菱': { 宏光MINIEV: 'hatch: 第三代 215KM 先锋款 纯电动 4.88', 五菱星光: 'sedan: ' },
  },
}

/** Names of the body types. */
const bodies = { sedan: '三厢轿车', hatch: '两厢轿车', suv: 'SUV', mpv: 'MPV' }
export type Body = keyof typeof bodies

export interface Series {
  id: number
  name: string
  brandId: number
  brandName: string
  manufacturer: string
  vinStart: string
  body: Body
  models: { name: string; drive: string; price: number }[]
}

export const brands = Object.keys(catalog).map((key, index) => {
  const [initial = '', name = ''] = key.split(' ')
  return { id: index + 1, initial, name }
})

/** All car series. A brand may have several manufacturers. */
export const series: Series[] = []
for (const [brandIndex, manufacturers] of Object.values(catalog).entries()) {
  const brand = brands[brandIndex]!
  for (const [key, seriesTexts] of Object.entries(manufacturers)) {
    const [vinStart = '', manufacturer = ''] = key.split(' ')
    for (const [name, text] of Object.entries(seriesTexts)) {
      series.push({
        id: series.length + 101,
        name,
        brandId: brand.id,
        brandName: brand.name,
        manufacturer,
        vinStart,
        body: text.split(':')[0] as Body,
        models: parseModels(text),
      })
    }
  }
}

/** Returns the models of a series. Its text is for example "sedan: 320Li 2.0T 31.99, 325Li 2.0T 34.99". */
function parseModels(seriesText: string): Series['models'] {
  const matches = seriesText.matchAll(/[:,] ([^,]+) ([^ ,]+) ([\d.]+)/g)
  return [...matches].map(([, name = '', drive = '', price]) => ({ name, drive, price: Number(price) }))
}

const latestYear = 2026
/** The model years, the latest first. They don't depend on today's date, so the names of cars never change. */
export const years = Array.from({ length: 10 }, (_, index) => latestYear - index)

/**
 * Returns the models of a series in a year, with the properties by which users can filter them. The id of a model
 * consists of the series id, the last two digits of the year, and the index of the model.
 */
export const getModels = ({ id, body, models }: Series, year: number) =>
  models.map(({ name, drive, price }, index) => ({
    modelID: id * 1000 + (year % 100) * 10 + index,
    modelName: name,
    guidancePrice: price,
    keyConfiguration: index ? '全景天窗 真皮座椅 自适应巡航 360度影像' : '倒车影像 定速巡航 自动空调',
    pl: drive,
    bsx: name.includes('手动') ? '手动' : '自动',
    door: body === 'sedan' ? '4门' : '5门',
    seat: body === 'mpv' || name.includes('7座') ? '7座' : '5座',
    structure: bodies[body],
    drivingMode: /四驱|全轮|quattro|xDrive|4MATIC/.test(name) ? '四驱' : '两驱',
  }))

/** Returns the fields of a car that contain its brand, series and model. */
export function toModelChoice(carSeries: Series, year: number, modelIndex = 0) {
  const { brandId, brandName, id: seriesId, name: seriesName } = carSeries
  const { modelID: modelId, modelName } = getModels(carSeries, year)[modelIndex]!
  return { brandId, brandName, seriesId, seriesName, year: String(year), modelId, modelName }
}

/** Creates the items of a configuration from texts such as "座位数=5座 电动尾门". */
const createConfigItems = (texts: string) =>
  texts.split(' ').map(text => {
    const [modelConfigItemName = '', modelConfigItemValue] = text.split('=')
    return { modelConfigItemId: modelConfigItemName, modelConfigItemName, modelConfigItemValue }
  })

/** Returns the standard equipment of a model, its optional equipment, and modifications by the owner. */
export function getConfiguration(modelId: unknown): ConfigGroup[] {
  const optionalGroups = [
    createConfigGroup('optional', '选装配置', {
      外观: '全景天窗 电动尾门 运动外观套件 无钥匙进入',
      内饰: '真皮座椅 座椅加热 座椅通风 抬头显示 高级音响',
      辅助驾驶: '自适应巡航 车道保持 自动泊车 360度影像',
    }),
    createConfigGroup('manual', '改装配置', {
      后装: '行车记录仪 车身改色膜 隐形车衣 改装轮毂 底盘装甲',
    }),
  ]
  const { carSeries, modelIndex } = findSeriesOfModel(modelId)
  // The equipment of a model is the same in all years.
  const [anyYear] = years
  const model = carSeries && getModels(carSeries, anyYear!)[modelIndex]
  if (!model) return optionalGroups

  const standardGroup = createConfigGroup('standard', '标准配置', {
    基本参数: `厂商=${carSeries.manufacturer} 车身结构=${model.structure} 座位数=${model.seat} 车门数=${model.door}`,
    动力系统: `动力=${model.pl} 变速箱=${model.bsx} 驱动方式=${model.drivingMode}`,
    安全配置: '气囊=前排、侧气囊 车身稳定控制=标配 胎压监测=标配',
  })
  return [standardGroup, ...optionalGroups]
}

/** Creates a group of a configuration. `sections` contains the texts of its items, by section name. */
const createConfigGroup = (key: string, name: string, sections: Record<string, string>): ConfigGroup => ({
  key,
  name,
  configTypeList: Object.entries(sections).map(([modelConfigItemTypeName, texts]) => ({
    modelConfigItemTypeName,
    configItemList: createConfigItems(texts),
  })),
})

/** Finds the series of a model. The id of a model consists of the series id, the year and the index in the series. */
function findSeriesOfModel(modelId: unknown) {
  const seriesId = Math.floor(Number(modelId) / 1000)
  return { carSeries: series.find(it => it.id === seriesId), modelIndex: Number(modelId) % 10 }
}

/** Returns the price of a model as a new car, in 万元. */
export function getGuidePrice(modelId: unknown): number | undefined {
  const { carSeries, modelIndex } = findSeriesOfModel(modelId)
  return carSeries?.models[modelIndex]?.price
}

/**
 * VINs for developers and tests. The first belongs to one model, and its vehicle-history report has no accidents. For
 * the second, only the series is known. For the third, nothing is known, and the car has had a serious accident.
 */
export const sampleVins = ['LFV3A24K8P3000001', 'LFV3A24K8P3000002', 'LFV3A24K8P3000003']
