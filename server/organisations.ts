import {notFound, ok} from './core/answers';
import type {EndpointFamily} from './core/server';

/** What anybody may know of the organisations without signing in: the list for registration, and their public sites. */
export const organisations: EndpointFamily = ({api}, world) => {
  const bySlug = (slug: string) => {
    const organisation = world.organisations.find(known => known.slug === slug);
    if (!organisation) throw notFound('There is no such organisation.');
    return organisation;
  };

  api.get('/public/organizations', context =>
    ok(context, {
      organizations: world.organisations.map(({id, name, type, status, logoUrl}) => ({
        id,
        name,
        type,
        status,
        logoUrl,
      })),
    }),
  );

  api.get('/public/organizations/:slug/logo.svg', context => {
    const {shortName, brand} = bySlug(context.req.param('slug'));
    context.header('Content-Type', 'image/svg+xml');
    return context.body(
      `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96"><rect width="96" height="96" fill="${brand.primary}"/>` +
        `<circle cx="48" cy="34" r="22" fill="${brand.secondary}"/><path d="M42 50h12l4 34H38z" fill="#fff"/>` +
        `<title>${shortName}</title></svg>`,
    );
  });

  api.get('/public/org-sites/:slug', context => {
    const {id, brand, ...site} = bySlug(context.req.param('slug'));
    const theme = {primary: brand.primary, accent: brand.secondary, onPrimary: '#FFFFFF'};
    return ok(context, {
      slug: site.slug,
      organizationId: id,
      name: site.name,
      shortName: site.shortName,
      type: site.type,
      logoUrl: site.logoUrl,
      whiteLabel: site.whiteLabel,
      theme,
    });
  });
};
