import {featureParts} from '../core/shell/featureParts';
import {useEventsHomeTile} from '../events/entryPoints/useEventsHomeTile';
import {useAgentHomeTile} from '../field/agents/home/useAgentHomeTile';
import {useCanvassHomeTile} from '../field/canvassing/useCanvasser';

/** The tiles that features add to the home page, in this order. This file loads only with that page. */
featureParts.homeTiles = [useAgentHomeTile, useCanvassHomeTile, useEventsHomeTile];
