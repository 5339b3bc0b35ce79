import type { BrandGroup } from '@/common/api/types/brandModel'
import { on } from '../api'
import { getCarImagePath } from '../pictures'
import { cars, findPlateCity } from '../records/cars'
import { brands, toModelChoice, getModels, sampleVins, series, years } from '../records/models'

const api = 'saaswebapi/api'
const seriesOf = (id: unknown) => series.find(it => it.id === Number(id))

on.post(`${api}/PublicCarData/GetListFirstCharValues`, (): BrandGroup[] =>
  [...new Set(brands.map(it => it.initial))].map((groupName, sortId) => ({
    groupName,
    sortId,
    imgUrl: '/standin/static/Images/make',
    values: brands.filter(it => it.initial === groupName).map(({ id, name }) => ({ id, name })),
  })),
)

on.post(`${api}/PublicCarData/GetCatalogAndCarSeriesByBrandID`, ({ params }) => {
  const own = series.filter(it => it.brandId === Number(params.brandID))
  return [...new Set(own.map(it => it.manufacturer))].map((groupName, at) => ({
    groupId: at + 1,
    groupName,
    values: own.filter(it => it.manufacturer === groupName).map(({ id, name }) => ({ id, name })),
  }))
})

on.post(`${api}/PublicData/GetCarYearModelListAPP`, ({ params }) => {
  const of = seriesOf(params.seriesID)
  if (!of) return []
  return years.map((year, at) => ({
    yearCotyName: String(year),
    remark: at % 4 ? '' : '外观与内饰换新，升级智能车机',
    yearCotyImageList: ['left_anterior_45', 'front', 'rear', 'cockpit'].map(view =>
      getCarImagePath(of.body, at % 2 ? '#2458c8' : '#c8ccd0', view),
    ),
  }))
})

const narrowing = ['pl', 'bsx', 'door', 'seat', 'structure', 'drivingMode'] as const

on.post(`${api}/PublicData/GetCarModelsModelListAPP`, ({ params }) => {
  const of = seriesOf(params.carSeries)
  const all = of ? getModels(of, Number(params.year)) : []
  const found = all.filter(model =>
    narrowing.every(key => !params.modelsQuery?.[key] || params.modelsQuery[key] === model[key]),
  )
  const choices = narrowing.map(key => {
    const names = ['全部', ...new Set(all.map(model => model[key]))]
    return [`${key}Config`, names.map(name => ({ name }))]
  })
  return { carModelsCount: found.length, carModelsList: found, ...Object.fromEntries(choices) }
})

on.post(`${api}/PublicData/GetModelListByKeywords`, ({ params }) => {
  const word = String(params.keyWord).toLowerCase()
  return series
    .map(({ id: seriesId, name: seriesName, brandId, brandName }) => {
      return { groupName: `${brandName} ${seriesName}`, brandId, brandName, seriesId, seriesName }
    })
    .filter(({ groupName }) => groupName.toLowerCase().includes(word))
})

/** Knows the cars in stock and the samples. */
on.post(`${api}/ResolveVIN/ResolveVIN`, ({ world, params: { vin } }) => {
  const [complete, withoutModel] = sampleVins
  const known = world.get(cars).find(car => car.form.vin === vin)?.form
  const { brandId, brandName, seriesId, seriesName, year, modelId, modelName } =
    known ?? toModelChoice(series[0]!, years[3]!)
  if (!known && vin !== complete && vin !== withoutModel) return null
  const decoded = { brandID: brandId, brandName, seriesID: seriesId, carSession: seriesName, year }
  return vin === withoutModel
    ? decoded
    : { ...decoded, modelID: modelId, modelName, carName: `${brandName} ${modelName}` }
})

on.post(`${api}/PublicData/GetPlageBelongPlace`, ({ params }) => findPlateCity(params.plateNumber))

/** Whatever the photo shows, it is the licence of the first sample. */
on.post(`${api}/File/OCRDriving`, () => ({
  data: {
    item: {
      name: '王建国',
      cardno: '浙A7K628',
      useCharacte: '非营运',
      registerDate: `${years[3]}-06-18`,
      vin: sampleVins[0],
    },
  },
}))
