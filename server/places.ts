import {notFound, ok} from './core/answers';
import type {EndpointFamily} from './core/server';
import {CONSTITUENCIES, COUNTIES} from './sample/places';

const threeDigits = (number: number) => String(number).padStart(3, '0');

// In capitals, as in the official lists.
const placeView = (code: string, name: string) => ({code, name: name.toUpperCase()});

const counties = COUNTIES.map((name, index) => ({
  code: threeDigits(index + 1),
  name,
  constituencies: Object.entries(CONSTITUENCIES[name] ?? {}).map(([constituency, wards], place) => ({
    code: `${threeDigits(index + 1)}-${place + 1}`,
    name: constituency,
    wards: wards ? wards.split(', ') : [],
  })),
}));
const constituencies = counties.flatMap(county => county.constituencies);

/** Counties, constituencies and wards, for the forms that ask where a member votes. */
export const places: EndpointFamily = ({api}) => {
  api.get('/public/geo/counties', context =>
    ok(
      context,
      counties.map(({code, name}) => placeView(code, name)),
    ),
  );
  api.get('/public/geo/counties/:code/constituencies', context => {
    const county = counties.find(({code}) => code === context.req.param('code'));
    if (!county?.constituencies.length) throw notFound();
    return ok(
      context,
      county.constituencies.map(({code, name}) => placeView(code, name)),
    );
  });
  api.get('/public/geo/constituencies/:code/wards', context => {
    const constituency = constituencies.find(({code}) => code === context.req.param('code'));
    if (!constituency?.wards.length) throw notFound();
    return ok(
      context,
      constituency.wards.map((name, index) => placeView(`${constituency.code}-${index + 1}`, name)),
    );
  });
};
