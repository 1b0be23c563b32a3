import { findPlaces, type NamedPlace } from '../../src/api/map.ts'
import type { Area } from '../sandbox.ts'
import { fromHome, nearestFirst, readPosition } from './geometry.ts'
import { drawTile } from './tiles.ts'

const place = (name: string, street: string, east: number, north: number): NamedPlace => ({
  name,
  address: `上海市浦东新区${street}`,
  ...fromHome(east, north),
})

const places = [
  place('沪东商务中心', '世纪大道88号', 30, -20),
  place('临江国际会展中心', '临江路600号', -210, 330),
  place('港城冻品交易市场', '港城路1200号', 260, -380),
  place('银海大酒店', '银海路36号', 310, 180),
  place('老码头潮汕牛肉火锅', '通商路18号', -180, -240),
  place('丰收公园', '丰收路2号', 90, 520),
  place('外港一号冷库', '冷链路999号', 1400, 900),
  place('洋山深水港冷库', '同汇路1号', 38_000, -41_000),
]

/** The map service: tiles, and places by name. */
export const map: Area = ({ gateway, open }) => {
  gateway.get('/oss/map/tiles/:zoom{1?[0-9]}/:x{[0-9]{1,6}}/:y{[0-9]{1,6}}', c => {
    const { zoom, x, y } = c.req.param()
    const headers = { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=3600' }
    return c.body(drawTile(Number(zoom), Number(x), Number(y)), 200, headers)
  })

  open.serve(findPlaces, (_, { keyword = '', ...position }) =>
    nearestFirst(places, readPosition(position)).filter(({ name, address }) =>
      (name + address).includes(keyword),
    ),
  )
}
