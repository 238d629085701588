import {notFound, ok} from './frame/answers';
import type {Family} from './frame/server';
import {organisationOf} from './members';

/** Giving: so far no organisation has an appeal open. */
export const giving: Family = ({api}, world) => {
  api.get('/fundraising/me/appeals', context => {
    const organisation = organisationOf(world, context.var.member);
    if (!organisation) throw notFound('You belong to no organisation.');
    const {name, logoUrl, brand} = organisation;
    return ok(context, {org: {name, logoUrl, brand}, mode: 'OFF', appeals: []});
  });
};
