/*
 * Answers the requests with which a user picks a car model, either step by step or directly. The
 * steps go from brand to series, year and model, and the ids in one answer are the parameters of
 * the next request. A keyword search jumps to the series, and a VIN can lead to the model at once.
 * The choices come from the lists in `records/models`, while the VIN lookup also reads the stock
 * cars of the world. None of the handlers changes a record.
 */
import type { BrandGroup } from '@/common/api/types/brandModel'
import { on } from '../api'
import { getCarImagePath } from '../images'
import { cars, findPlateCity } from '../records/cars'
import { brands, toModelChoice, getModels, sampleVins, series, years } from '../records/models'

const api = 'saaswebapi/api'
/**
 * Ids may arrive as text, so they are converted before the comparison. A missing id becomes NaN,
 * which equals no id, and the result is undefined.
 */
const findSeries = (id: unknown) => series.find(it => it.id === Number(id))

on.post(`${api}/PublicCarData/GetListFirstCharValues`, (): BrandGroup[] =>
  [...new Set(brands.map(it => it.initial))].map((groupName, sortId) => ({
    groupName,
    sortId,
    imgUrl: '/standin/static/Images/make',
    values: brands.filter(it => it.initial === groupName).map(({ id, name }) => ({ id, name })),
  })),
)

on.post(`${api}/PublicCarData/GetCatalogAndCarSeriesByBrandID`, ({ params }) => {
  const seriesOfBrand = series.filter(it => it.brandId === Number(params.brandID))
  // `groupId` is only the position in this answer. The same manufacturer can get another number
  // under another brand.
  return [...new Set(seriesOfBrand.map(it => it.manufacturer))].map((groupName, index) => ({
    groupId: index + 1,
    groupName,
    values: seriesOfBrand.filter(it => it.manufacturer === groupName).map(({ id, name }) => ({ id, name })),
  }))
})

on.post(`${api}/PublicData/GetCarYearModelListAPP`, ({ params }) => {
  const selectedSeries = findSeries(params.seriesID)
  if (!selectedSeries) return []
  return years.map((year, index) => ({
    yearCotyName: String(year),
    remark: index % 4 ? '' : '外观与内饰换新，升级智能车机',
    yearCotyImageList: ['left_anterior_45', 'front', 'rear', 'cockpit'].map(view =>
      getCarImagePath(selectedSeries.body, index % 2 ? '#2458c8' : '#c8ccd0', view),
    ),
  }))
})

/** The fields by which the user filters the models of a series: engine, gearbox, doors and so on. */
const modelFilters = ['pl', 'bsx', 'door', 'seat', 'structure', 'drivingMode'] as const

on.post(`${api}/PublicData/GetCarModelsModelListAPP`, ({ params }) => {
  const selectedSeries = findSeries(params.carSeries)
  const allModels = selectedSeries ? getModels(selectedSeries, Number(params.year)) : []
  const filter = params.modelsQuery ?? {}
  const matchingModels = allModels.filter(model =>
    modelFilters.every(field => !filter[field] || filter[field] === model[field]),
  )
  // The options come from all models of the year, not from the matching ones. Otherwise, choosing
  // one engine would remove the other engines from the list. The keys are built from the field
  // names, such as `plConfig`.
  const filterOptions = modelFilters.map(field => {
    const names = ['全部', ...new Set(allModels.map(model => model[field]))]
    return [`${field}Config`, names.map(name => ({ name }))]
  })
  return {
    carModelsCount: matchingModels.length,
    carModelsList: matchingModels,
    ...Object.fromEntries(filterOptions),
  }
})

on.post(`${api}/PublicData/GetModelListByKeywords`, ({ params }) => {
  // The keyword is compared with brand and series joined by a space, so it may span both names. An
  // empty keyword matches every series.
  const keyword = String(params.keyWord).toLowerCase()
  return series
    .map(({ id: seriesId, name: seriesName, brandId, brandName }) => {
      return { groupName: `${brandName} ${seriesName}`, brandId, brandName, seriesId, seriesName }
    })
    .filter(({ groupName }) => groupName.toLowerCase().includes(keyword))
})

/** Finds the car model that belongs to a VIN. The stand-in only knows the VINs of stock cars and two sample VINs. */
on.post(`${api}/ResolveVIN/ResolveVIN`, ({ world, params: { vin } }) => {
  const [sampleVin, sampleVinWithoutModel] = sampleVins
  const stockCar = world.get(cars).find(car => car.form.vin === vin)?.form
  if (!stockCar && vin !== sampleVin && vin !== sampleVinWithoutModel) return null
  // A stock car takes precedence over the samples. The sample model uses `years[3]`, the same year
  // as the registration date that `OCRDriving` returns with the first sample VIN, so both answers
  // agree.
  const carModel = stockCar ?? toModelChoice(series[0]!, years[3]!)
  const { brandId, brandName, seriesId, seriesName, year, modelId, modelName } = carModel
  const foundSeries = { brandID: brandId, brandName, seriesID: seriesId, carSession: seriesName, year }
  if (vin === sampleVinWithoutModel) return foundSeries
  return { ...foundSeries, modelID: modelId, modelName, carName: `${brandName} ${modelName}` }
})

on.post(`${api}/PublicData/GetPlageBelongPlace`, ({ params }) => findPlateCity(params.plateNumber))

/**
 * Reads the text on the photo of a vehicle license. The stand-in always returns the license of the first sample car.
 */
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
